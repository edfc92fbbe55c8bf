// The week on its line, and the way back to a row that broke.
#include "game/core/analytics/analytics.h"
#include "game/core/app/feature.h"
#include "game/core/paying/paying.h"
#include "game/core/popups/popups.h"
#include "game/core/texts/localization.h"
#include "game/core/time/countdown.h"
#include "game/core/unlocks/unlocks.h"
#include "game/core/windows/ui_controller.h"
#include "game/hud/hud.h"
#include "game/streak/streak_view.h"

void StreakWeekView::Show(const StreakInfoValue& streak, const LocalizationProvider& texts) {
  std::vector<StreakDayInfoValue> week = streak.prevDays;
  week.push_back(streak.currentDay);
  week.insert(week.end(), streak.nextDays.begin(), streak.nextDays.end());
  days.Clear();
  for (const StreakDayInfoValue& day : week) {
    if (day.day < DayOfWeek::Sunday || day.day > DayOfWeek::Saturday) continue;  // of a newer server
    StreakDayView& view = days.Add();
    const bool is_done = day.status == EStreakDayStatus::Completed, is_today = day.day == streak.currentDay.day;
    const bool is_over = day.day < streak.currentDay.day;
    view.name = texts.Find("Ui.Streak.Day." + std::to_string(static_cast<int>(day.day)));
    view.status = is_done                                  ? "flag_here"
                  : day.status == EStreakDayStatus::Frozen ? "flag_frozen"
                  : is_over                                ? "flag_missed"
                                                           : "flag_ahead";
    view.today.SetActive(is_today);
    view.today.SetOn(is_done);
  }
}

namespace {
std::string Percent(const StreakInfoValue& streak) {
  return streak.incomeBonus.empty() ? "" : "+" + streak.incomeBonus + "%";
}

class StreakController : public UiController<StreakView> {
 public:
  void OnScopeStart() {
    listens_ += view_.close.OnClick([this] { BackWindow(signals_); });
    listens_ += streak_.Info.Watch([this](const StreakInfoValue& streak) { Show(streak); });
  }

 private:
  void Show(const StreakInfoValue& streak) {
    view_.days = std::to_string(streak.streak);
    view_.week.Show(streak, texts_);
    view_.bonus = Percent(streak);
    view_.freeze = std::to_string(streak.freezeDays);
    view_.income = texts_.Format("UI.DayStreak.OfflineIncome.Format", {streak.incomeReward, streak.incomeLeftDays});
    view_.status = texts_.Format("UI.DayStreak.StatusReward.Format", {streak.statusLeftDays});
    hard_ = prices_.ShowPrice(view_.hard, streak.hardReward);
    streak_.IsKnown() ? left_.Until(streak.updateDate) : left_.Stop();
  }

  DayStreakService& streak_ = use;
  CurrencyUtils& prices_ = use;
  const LocalizationProvider& texts_ = use;
  SignalBus& signals_ = use;
  Countdown left_{view_.left};
  Listening hard_;
  Listenings listens_;
};

class StreakSaveController : public UiController<StreakSaveView> {
 public:
  void OnScopeStart() {
    listens_ += streak_.Info.Watch([this](const StreakInfoValue& streak) { Show(streak); });
    listens_ += signals_.On<SignalContentUnlocked>([this](const SignalContentUnlocked& open) {
      if (open.GameContent.Key == EGameContentType::Calendar) Show(streak_.Info.Get());
    });
    listens_ += view_.close.OnClick([this] { Ask(true); });
    listens_ += view_.cancel.OnClick([this] { Ask(false); });
    listens_ += view_.buy.OnClick([this] {
      asked_ = paying_.Buy({HardPlace{"savestreak"}, streak_.Info.Get().saveStreakPrice}, SaveStreak{},
                           [this](const SignalOnSaveStreak& saved) {
                             if (saved.IsSuccess()) End();
                           });
    });
    listens_ += view_.accept.OnClick([this] {
      analytics_.Event(EventKey::StreakBroken, {{"days", std::to_string(streak_.Info.Get().streak)}});
      // Whoever can't be heard now is asked again at the next start.
      asked_ = server_.Ask(RefusalToSaveStreak{}, [this](const SignalOnRefuseToSaveStreak&) { End(); });
    });
  }
  void OnShow() override { Ask(false); }

 private:
  void Ask(bool is_sure) {
    view_.warning.SetOn(is_sure);
    for (Button* button : {&view_.accept, &view_.cancel}) button->SetActive(is_sure);
    for (Button* button : {&view_.buy, &view_.close}) button->SetActive(!is_sure);
  }
  void Show(const StreakInfoValue& streak) {
    view_.days = std::to_string(streak.streak);
    price_ = prices_.ShowPrice(view_.price, streak.saveStreakPrice);
    if (!streak.isStreakLost) offered_ = false;
    if (!streak.isStreakLost || offered_ || !unlocks_.CheckUnlockedContent(EGameContentType::Calendar)) return;
    offered_ = true;
    pop_ups_.AddPopUp("StreakSaveWindow");
  }
  void End() {
    streak_.Ask();  // today counts only when the server knows that the player has seen it begin
    BackWindow(signals_);
  }

  DayStreakService& streak_ = use;
  Paying& paying_ = use;
  WebSockets& server_ = use;
  PopUpQueueService& pop_ups_ = use;
  const GameContentUnlockedService& unlocks_ = use;
  CurrencyUtils& prices_ = use;
  AnalyticsWrapper& analytics_ = use;
  SignalBus& signals_ = use;
  bool offered_ = false;
  Listening price_, asked_;
  Listenings listens_;
};

const Feature kScreens{"streak screens", nullptr, [](Scope& game) {
                         BindScreen<StreakController>(game);
                         BindScreen<StreakSaveController>(game);
                       }};
}  // namespace
