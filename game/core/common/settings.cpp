#include "game/core/common/settings.h"

#include "engine/record/describe.h"
#include "engine/scope/scope.h"
#include "game/core/app/feature.h"

RECORD(GameSettingVo, ZirnDollarPrice, IntervalDropBoxes, BoxQueueSaveLimit, MinIntervalShowHelpFinger,
       MiddleIntervalShowHelpFinger, MaxIntervalShowHelpFinger, ActiveHelpFingerMiddleLevel, ActiveHelpFingerMaxLevel,
       MinimumNickSize, MaximumNickSize, MinimumPasswordSize, MaximumPasswordSize, NeedStatusForDeposit,
       DelayBeforeFirstOpeningBoxes, NeedLvlProfileForStartSpeedTutorial, GameSaveFrequency,
       DelayRequestUpdateStatusAfterPurchase, PopupAppearanceDelay, IosMembershipCategoryActive, IosOfferActive,
       KeepAliveFrequency, KeepAliveAttemptsAmount, LowerTobbLevelIfHide, CoinsMultiplierOnProgressReset,
       TobbLevelNeededForIosRateUs, RateUsCooldown, MaxReferredAmount, ReferralRewardAmount, ReferralRewardPercent,
       EmailExpirationTimeS, EmailResendConfirmationCodeS, RegistrationStepHashExparationTimeS,
       RegistrationConfirmationCodeResendTimeS, LeaderboardMaxPlace, BossFightDurationTimeS, GameAdKeys,
       UsdtToVorlConvertCoef, MaxUnitLevel, UnitLevelToUnlockSlotMachine, MaxSlotMachineLevel, MaxLocationLevel)
TABLE(GameSettingVo, "GameSettingsDatabase")

RECORD(BuildSettingVo, BuildType, StoreType, HideOffersOnStart, ConfigsDownload, IsStaging)
TABLE(BuildSettingVo, "BuildSetting")

RECORD(ServerSettingVo, TournamentRefreshFrequency, ProgressSaveFrequency, MergeScoreShareDigitLimit,
       PollFishCPAMultiplier, IsMembershipInfluenceDailyTaskReward)
TABLE(ServerSettingVo, "ServerSettingDatabase")

RECORD(GamePlaySettingsVo, CloseDelayGameContentUnlocked, LifeTimeGameplayNotification, DelayEnablePushNotifications,
       DelayShowRateUs, ShowAgainNotificationsCounter, InAppWindowAutoScrollTime)
TABLE(GamePlaySettingsVo, "GamePlaySettings")

RECORD(ZivBonusTypeVo, Key, Type, SkillId, FreeSkillLevel, AdSkillLevel, PaidSkillLevel, Chance, Icon,
       SlotMachineUpgradeSkillLevel)
RECORD(ZivBonusVo, ZivBonusTypes, Price, IntervalAppearance, WainingTime)
RECORD(SpeedBonusVo, SpeedBonusSkillId, SpeedCoachSkillId, SpeedBonusFreeSkillLevel, SpeedBonusPaidSkillLevel,
       SpeedBonusAdSkillLevel, SpeedBonusSlotMachineUpgradeSkillLevel, SpeedBonusTutorialSkillLevel,
       SpeedBonusFreeCooldown, SpeedBonusAdCooldown, SpeedBonusSlotMachineUpgradeAdCooldown, Price)
RECORD(UnitFreeUpgradeBonusVo, MaximalCooldownAmount, MinimalCooldownAmount, FreeLevelUpgradeAmount,
       PaidLevelUpgradeAmount, Price)
RECORD(ShopFreeBonusVo, Cooldown)
RECORD(TemporaryAutoMergeBonusVo, Price, Duration, AvailibleOffersAmount, MaxLevelForUnlimitedOffers)
RECORD(GameplayBonusesVo, ZivBonus, SpeedBonus, UnitFreeUpgradeBonus, ShopFreeBonus, TemporaryAutoMergeBonus)
TABLE(GameplayBonusesVo, "GameplayBonusesDatabase")

const ZivBonusTypeVo& ZivBonusVo::GetReward(const std::string& key) const {
  return FirstRow(ZivBonusTypes, &ZivBonusTypeVo::Key, key, "[ZivBonusVo] Reward with key: {0} not found");
}
const ZivBonusTypeVo& ZivBonusVo::GetReward(ERewardType type) const {
  return FirstRow(ZivBonusTypes, &ZivBonusTypeVo::Type, type, "[ZivBonusVo] Reward with type: {0} not found");
}

namespace {
const Feature kSettings{"common settings",
                        [](Scope& project) {
                          project.Bind<Table<GameSettingVo>>().As<AnyTable>();
                          project.Bind<Table<ServerSettingVo>>().As<AnyTable>();
                          project.Bind<Table<GamePlaySettingsVo>>();
                          project.Bind<Table<BuildSettingVo>>();
                        },
                        nullptr, -100};
}  // namespace
