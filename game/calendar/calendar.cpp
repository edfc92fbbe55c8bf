#include "game/calendar/calendar.h"

#include "engine/log.h"
#include "engine/record/describe.h"
#include "game/penny_machine/penny_machine.h"

RECORD(RewardCalendarRewardVo, RewardType, RewardAmount)
RECORD(RewardCalendarDayVo, DayId, Rewards, AdRewardMultiplier)
RECORD(RewardCalendarValue, rewardCalendarDayVos)
TABLE(RewardCalendarValue, "RewardCalendar")

TABLE_CHECK(EveryDayOfTheCalendarHasSomethingBehindItsDoor) {
  const Table<RewardCalendarValue> table;
  for (int id = 0; const RewardCalendarDayVo& day : table->rewardCalendarDayVos) {
    if (day.DayId != ++id || day.Rewards.empty() || RewardsOf(day, 1, {}).size() != day.Rewards.size())
      throw std::runtime_error(std::to_string(day.DayId));
  }
}

std::vector<Reward> RewardsOf(const RewardCalendarDayVo& day, const Decimal& times,
                              const SlotMachineUpgradeVo& machine) {
  struct Kind {
    ERewardType type;
    int id = 0;  // of a parcel or a card
  };
  static constexpr Kind kKinds[] = {
      // by ERewardCalendarType
      {ERewardType::Hard_Currency}, {ERewardType::HelpingHands}, {ERewardType::IncomeBoost}, {ERewardType::Card, 5},
      {ERewardType::LargeGold},     {ERewardType::Energy},       {ERewardType::Lootbox, 2},  {ERewardType::Science},
      {ERewardType::Card, 1},       {ERewardType::Card, 4}};
  std::vector<Reward> all;
  for (const RewardCalendarRewardVo& row : day.Rewards) {
    const auto kind = static_cast<std::size_t>(row.RewardType);
    if (kind >= std::size(kKinds)) {
      LogWarning("[RewardCalendar] nobody knows reward " + std::to_string(kind));
      continue;
    }
    const Decimal amount = (std::max(times, Decimal(1)) * row.RewardAmount).Truncated();
    all.push_back(WithMachine({.Type = kKinds[kind].type, .Amount = amount, .Id = kKinds[kind].id}, machine));
  }
  return all;
}
