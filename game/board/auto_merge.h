// Equal units find each other without a finger.
#pragma once
#include "game/board/rules.h"

struct TutorialContext;

class AutoMergeService {
 public:
  // One round over the board, or over the platforms of a boss fight: each unit merges once at most. Nothing moves while a
  // lesson runs, or while the player holds one.
  void OnAutoMerge();

 private:
  std::vector<HangarEntity*> Slots();
  bool CanMerge(const ItemEntity& unit) const;
  const GameContext& game_ = use;
  const TutorialContext& tutorials_ = use;
  HangarsService& hangars_ = use;
  ItemContext& items_ = use;
  const UpgradeItemService& upgrade_ = use;
  Requests& requests_ = use;
};
