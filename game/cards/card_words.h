// What the screens say of a card.
#pragma once
#include <string>

#include "engine/record/table.h"
#include "game/cards/cards.h"
#include "game/cards/cards_view.h"

class LocalizationProvider;
class SkillService;
class SkillsDatabase;
class WindowsController;
class LevelLocationSettingsDatabase;
class LevelLocationsDatabase;
enum class EParameterType;
class GameContentUnlockedService;

struct SignalShowCard {  // in the window that says all about it
  int CardId = 0;
};

class CardWords {
 public:
  static std::string Picture(const CardEntity& card) { return "card" + std::to_string(card.Get<Id>()); }
  // The same, as they are now: coaches sleep after work.
  static std::string Face(const CardEntity& card) { return Picture(card) + (card.Has<Cooldown>() ? "_asleep" : ""); }
  std::string Name(const CardEntity& card) const;
  std::string Story(const CardEntity& card) const;
  std::string Rarity(const CardEntity& card) const;
  std::string Icon(const CardEntity& card) const;  // of what it does
  std::string Power(const CardEntity& card, int level) const;
  // At its present level; at its first one while it isn't the player's.
  void ShowSkill(CardSkillView& view, const CardEntity& card) const;
  // How far it is towards the next level.
  void ShowLessons(Slider& bar, Text& text, const CardEntity& card) const;
  // What a coach does now, and for how long: "Asleep for 12 min"; empty for who could begin.
  std::string State(const CardEntity& card) const;
  // How one comes by a card: the place that opens it, or a parcel.
  void ShowWay(Image& picture, Text& text, const CardEntity& card) const;

  // Where parcels are sold. Says when that opens, if it hasn't yet.
  void GoToParcels(std::string_view event, std::string_view place) const;
  // A coach at work is only sent home when the player is sure.
  void WhenNobodyWorks(std::function<void()> act) const;

 private:
  const LocalizationProvider& texts_ = use;
  EParameterType Does(const CardEntity& card) const;
  const SkillService& skills_ = use;
  const SkillsDatabase& table_ = use;
  const Table<CardBonusVo>& styles_ = use;
  const CoachTimersDatabase& timers_ = use;
  const LevelLocationsDatabase& places_ = use;
  const LevelLocationSettingsDatabase& looks_ = use;
  const GameContentUnlockedService& unlocks_ = use;
  const CardContext& cards_ = use;
  const AnalyticsWrapper& analytics_ = use;
  SignalBus& signals_ = use;
};
