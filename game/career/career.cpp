#include <algorithm>

#include "engine/number/short_display.h"
#include "game/board/board.h"
#include "game/career/career_view.h"
#include "game/career/signals.h"
#include "game/core/app/feature.h"
#include "game/core/messages/messages.h"
#include "game/core/sound/sounds.h"
#include "game/core/texts/localization.h"
#include "game/core/theme/theme.h"
#include "game/core/windows/tabs.h"
#include "game/core/windows/ui_controller.h"
#include "game/hud/hud.h"
#include "game/runway/runway.h"

namespace {
struct Switcher {
  const char* name;
  bool SettingsVo::*setting;
};
constexpr Switcher kSwitchers[] = {
    {"Ui.Career.Settings.Sound", &SettingsVo::Sounds},        {"Ui.Career.Settings.Music", &SettingsVo::Music},
    {"Ui.Career.Settings.Vibration", &SettingsVo::Vibration}, {"Ui.Career.Settings.DarkTheme", &SettingsVo::DarkTheme},
    {"Ui.Career.Settings.DropBox", &SettingsVo::DropBoxes},   {"Ui.Career.Settings.Finger", &SettingsVo::FingerHelper},
};
constexpr Switcher kNotifications[] = {
    {"Ui.Career.Notifications.Spin", &SettingsVo::SpinNotification},
    {"Ui.Career.Notifications.Lootbox", &SettingsVo::LootboxNotification},
    {"Ui.Career.Notifications.OfflineEarning", &SettingsVo::OfflineEarning},
    {"Ui.Career.Notifications.QuestsUpdated", &SettingsVo::QuestsUpdated},
    {"Ui.Career.Notifications.ForgotReward", &SettingsVo::ForgotReward},
    {"Ui.Career.Notifications.Tournaments", &SettingsVo::Tournaments},
    {"Ui.Career.Notifications.GroupTournament", &SettingsVo::GroupTournaments},
};

class CareerController : public UiController<CareerView> {
 public:
  void OnScopeStart() {
    tabs_.Add(view_.stats, view_.statsTab);
    tabs_.Add(view_.helps, view_.helpsTab);
    tabs_.Add(view_.settings, view_.settingsTab);
    tabs_.Select(view_.stats);
    listens_ += view_.settings.OnChange([this](bool) { ShowNotifications(false); });
    listens_ += view_.stats.OnChange([this](bool) {
      if (IsActive()) ShowCurrencies();
    });
    listens_ += view_.close.OnClick([this] {
      OpenWindow(signals_, "HomeWindow");
      signals_.Fire(SignalOpenTab{EHudTab::Home});
    });
    listens_ += signals_.On<SignalOpenStatusProfileCareerTab>([this] { tabs_.Select(view_.stats); });
    listens_ += signals_.On<SignalOpenCareerSettingsTab>([this] {
      tabs_.Select(view_.settings);
      OpenWindow(signals_, "CareerWindow");
    });
    listens_ += signals_.On<SignalOpenProfileNotificationTab>([this] {
      tabs_.Select(view_.settings);
      ShowNotifications(true);
    });
    listens_ += bonuses_.OnIncomePerS([this](const BigInteger& income) { ShowIncome(income); });

    for (const Switcher& row : kSwitchers) {
      Add(view_.switchers, row, [this, setting = row.setting](bool on) { Switch(setting, on); });
    }
    Add(view_.notifications, {"Ui.Career.Notifications.All", &SettingsVo::AllNotification},
        [this](bool on) { SwitchAllNotifications(on); });
    for (const Switcher& row : kNotifications) {
      Add(view_.notifications, row, [this, setting = row.setting](bool on) { SwitchNotification(setting, on); });
    }
    view_.languageChangeButton = texts_.Find("Ui.Career.Settings.LanguageButtonText");
    listens_ += view_.languageChangeButton.OnClick([this] { OpenWindow(signals_, "LanguageSelectionWindow"); });
    listens_ += view_.openNotificationButton.OnClick([this] { ShowNotifications(true); });
    listens_ += view_.closeNotification.OnClick([this] { ShowNotifications(false); });
    ShowNotifications(false);
  }

  void OnShow() override {
    ShowCurrencies();
    const ItemVo& best = units_.GetByLevel(std::max(profile_.Get<MaxUnitLevel>(), 1));
    view_.maxUnitImage = sprites_.GetModel(best.Level).Sprite;
    view_.maxUnitName = texts_.Find(best.Name);
    view_.maxUnitLevelText = texts_.Format("Ui.Level.Pattern", {best.Level});
    view_.playerLevel = texts_.Format("Ui.Career.PlayerLevel", {profile_.Get<PlayerLevel>()});
    view_.sliderLevel = levels_.GetLevelProgress();
    const int place = profile_.Get<LocationLevel>();
    view_.locationIcon = looks_.Get(place).LocationSprite;
    view_.locationText = texts_.Find(places_.Get(place).Name);
    ShowIncome(bonuses_.GetIncomePerSec());
    earned_ = profile_.Watch<TotalEarningSoftCurrency>(
        [this](const BigInteger& coins) { view_.totalEarning = SIUtils::GetValueWithSuffix(coins); });
  }
  void OnHide() override { earned_ = {}; }

 private:
  // The days in a row are a part of how the player is going.
  void ShowCurrencies() {
    signals_.Fire(SignalShowCurrencies{view_.stats.IsOn() ? ECurrenciesHudType::Freeze : ECurrenciesHudType::Science});
  }
  template <class F>
  void Add(List<SwitcherView>& list, const Switcher& switcher, F change) {
    SwitcherView& row = list.Add();
    row.name = texts_.Find(switcher.name);
    row.on.SetOn(Settings().*switcher.setting);
    // What the rules have set is no wish of the player.
    listens_ += row.on.OnChange([this, setting = switcher.setting, change](bool on) {
      if (Settings().*setting != on) change(on);
    });
  }

  void Switch(bool SettingsVo::*setting, bool on) {
    if (setting == &SettingsVo::Sounds) return sounds_.SetSound(on);
    if (setting == &SettingsVo::Music) return sounds_.SetMusic(on);
    Settings().*setting = on;
    settings_.Save();
    if (setting == &SettingsVo::Vibration) vibration_.ActivateVibration(on);
    if (setting == &SettingsVo::DarkTheme) {
      theme_.SwitchTheme(on);
      signals_.Fire(SignalChangeTheme{});
    }
  }

  // The switch for all is on as long as one kind is.
  void SwitchNotification(bool SettingsVo::*kind, bool on) {
    Settings().*kind = on;
    Settings().AllNotification =
        std::ranges::any_of(kNotifications, [this](const Switcher& row) { return Settings().*row.setting; });
    SaveNotifications();
  }
  // Nobody loses all reminders by one slip of the finger.
  void SwitchAllNotifications(bool on) {
    if (on) return SetNotifications(true);
    view_.notifications[0].on.SetOn(true);
    signals_.Fire(SignalConfirmation{"Ui.Career.Notifications.Warning", [this](bool yes) {
                                       if (yes) SetNotifications(false);
                                     }});
  }
  void SetNotifications(bool on) {
    Settings().AllNotification = on;
    for (const Switcher& row : kNotifications) Settings().*row.setting = on;
    SaveNotifications();
  }
  void SaveNotifications() {
    settings_.Save();
    view_.notifications[0].on.SetOn(Settings().AllNotification);
    for (int row = 1; const Switcher& kind : kNotifications) {
      view_.notifications[row++].on.SetOn(Settings().*kind.setting);
    }
  }
  void ShowNotifications(bool show) {
    view_.mainContainer.SetActive(!show);
    view_.notificationTab.SetActive(show);
  }

  void ShowIncome(const BigInteger& income) {
    view_.earningPerSec = texts_.Format("Ui.Common.PerSecond", {SIUtils::GetValueWithSuffix(income)});
  }
  SettingsVo& Settings() { return settings_.GetSetting(); }

  SettingsService& settings_ = use;
  SoundsManager& sounds_ = use;
  VibrationService& vibration_ = use;
  ThemeService& theme_ = use;
  PlayerProfileContext& profile_ = use;
  const PlayerLevelService& levels_ = use;
  BonusTobbService& bonuses_ = use;
  const ItemsDatabase& units_ = use;
  const SpriteUnitsDatabase& sprites_ = use;
  const LevelLocationsDatabase& places_ = use;
  const LevelLocationSettingsDatabase& looks_ = use;
  const LocalizationProvider& texts_ = use;
  SignalBus& signals_ = use;
  TabSystem tabs_;
  Listening earned_;
  Listenings listens_;
};

const Feature kCareer{"career", nullptr, [](Scope& game) { BindScreen<CareerController>(game); }};
}  // namespace
