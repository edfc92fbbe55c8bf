// Most of the game opens while one plays. Whatever can be locked listens to SignalContentUnlocked, which is told again
// at the start of each session for all that the player has reached.
#pragma once
#include <string>

enum class EGameContentType {
  None = 0,
  ZivBonus = 1,
  QuestsIntro = 2,
  Quests = 3,
  SpinIntro = 4,
  Spin = 5,
  Withdrawal = 6,
  WithdrawalIntro = 7,
  LeaderboardIntro = 8,
  Leaderboard = 9,
  TournamentIntro = 10,
  Tournament = 11,
  InAppShop = 12,
  Referrals = 13,
  ReferralsIntro = 14,
  Shop = 15,
  SpeedBoost = 16,
  MapIntro = 17,
  Map = 18,
  Pollfish = 19,
  CoachIntro = 20,
  ActiveBonuses = 21,
  Coach = 22,
  Collection = 23,
  BingoIntro = 24,
  Bingo = 25,
  Lootbox = 26,
  UnitShop = 27,
  Intro2 = 28,
  UnitGamble = 29,
  SlotMachine = 30,
  SlotUpgrade = 31,
  Calendar = 32,
  ChainOffer = 33,
};

struct GameContentVo {
  EGameContentType Key = EGameContentType::None;
  int UnitLevel = 0, ProfileLevel = 0;  // what the player must have reached: both
  std::string Icon;                     // a picture
  std::string Localization;             // the key of its name
  std::string WindowsName, TutorialName;
  bool Saveable = false;      // the tutorial is offered again at a later start
  bool UnlockedShow = false;  // the player is told when it opens
  bool SkipStaging = false, NeedAuthorization = false;
};

struct SignalContentUnlocked {
  GameContentVo GameContent;
};
