#include "game/common/settings.h"

#include "engine/record/describe.h"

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
