// Reminders for players who are away. Features only say what is worth one:
//
//   signals_.Fire(SignalTournamentEndNotification{seconds});
//   signals_.Fire(SignalNotificationCancel{EAlertType::TournamentStart});    // there is no more reason for it
#pragma once
#include "engine/record/table.h"

enum class EAlertType {
  FreeSpinsAvailable = 0,
  QuestsUpdated = 1,
  OffileEarningsMaxedOut = 2,
  TournamentClosing = 3,
  WoodenLootboxUpdated = 4,
  BingoSeasonStart = 5,
  BingoSeasonClose = 6,
  QuestReward = 7,
  TournamentStart = 8,
  TournamentEnd = 9,
  TournamentPlayerInactivity = 10,
  TournamentIncreaseActivity = 11,
};
struct SignalNotificationCancel {
  EAlertType Type = EAlertType::FreeSpinsAvailable;
};

struct NotificationDelaySettingsVo {
  EAlertType Type = EAlertType::TournamentStart;
  int Seconds = 0;  // after the player has left
};
struct NotificationSettingsVo {
  std::vector<NotificationDelaySettingsVo> Delays;
  int GetDelay(EAlertType type) const {
    return FirstRow(Delays, &NotificationDelaySettingsVo::Type, type,
                    "[NotificationSettings] There is no such notification delay for type: ")
        .Seconds;
  }
};
