// The numbers that tune the game as a whole. The server may send others while the game loads.
#pragma once
#include <cstdint>
#include <string>

#include "engine/record/table.h"

struct GameSettingVo {
  float ZirnDollarPrice = 0;
  int IntervalDropBoxes = 15;  // seconds between free boxes, and between rounds of opening them
  int BoxQueueSaveLimit = 200;
  float MinIntervalShowHelpFinger = 5, MiddleIntervalShowHelpFinger = 10, MaxIntervalShowHelpFinger = 20;
  int ActiveHelpFingerMiddleLevel = 5, ActiveHelpFingerMaxLevel = 10;
  int MinimumNickSize = 3, MaximumNickSize = 12, MinimumPasswordSize = 8, MaximumPasswordSize = 32;
  int NeedStatusForDeposit = 0;
  int DelayBeforeFirstOpeningBoxes = 10;
  int NeedLvlProfileForStartSpeedTutorial = 3;
  int GameSaveFrequency = 30;  // seconds
  int DelayRequestUpdateStatusAfterPurchase = 5;
  float PopupAppearanceDelay = 0.5f;
  int IosMembershipCategoryActive = 0, IosOfferActive = 0;
  int KeepAliveFrequency = 5, KeepAliveAttemptsAmount = 3;
  int LowerTobbLevelIfHide = 5, CoinsMultiplierOnProgressReset = 1, TobbLevelNeededForIosRateUs = 8;
  int RateUsCooldown = 86400;
  int MaxReferredAmount = 50, ReferralRewardAmount = 10, ReferralRewardPercent = 5;
  std::int64_t EmailExpirationTimeS = 600, EmailResendConfirmationCodeS = 60;
  int RegistrationStepHashExparationTimeS = 600, RegistrationConfirmationCodeResendTimeS = 60;
  int LeaderboardMaxPlace = 100;
  int BossFightDurationTimeS = 60;
  std::string GameAdKeys;
  int UsdtToVorlConvertCoef = 1;
  int MaxUnitLevel = 30;  // the highest unit that comes out of a box
  int UnitLevelToUnlockSlotMachine = 10, MaxSlotMachineLevel = 10, MaxLocationLevel = 5;
};
