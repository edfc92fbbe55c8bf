#include "game/daily_boxes/requests.h"

#include "engine/log.h"
#include "engine/record/describe.h"

RECORD(DailyBoxesRewardVo, RewardType, Value)
RECORD(DailyBoxesVo, Id, Rewards, QuestsAmount)
RECORD(DailyBoxesValue, dailyBoxesVos)
TABLE(DailyBoxesValue, "DailyBoxes")
RECORD(DailyBoxesState, id, isOpened, isAvailable)
RECORD(GetDailyBoxesValue, dailyBoxes, currentProgress)
REQUEST(GetDailyBoxes)
RECORD(ClaimDailyBoxesValue, claimedIds, receipt)
REQUEST(ClaimDailyBoxes, userId, receipt)

TABLE_CHECK(EveryDailyBoxHasSomethingInIt) {
  const Table<DailyBoxesValue> table;
  for (const DailyBoxesVo& box : table->dailyBoxesVos) {
    if (box.Rewards.empty() || RewardsOf(box).size() != box.Rewards.size())
      throw std::runtime_error(std::to_string(box.Id));
  }
}

std::vector<Reward> RewardsOf(const DailyBoxesVo& box) {
  static constexpr ERewardType kTypes[] = {// by EDailyBoxesRewardType
                                           ERewardType::SmallGold,  ERewardType::LargeGold, ERewardType::UnitsDrop,
                                           ERewardType::SpeedBoost, ERewardType::Energy,    ERewardType::CoachShift,
                                           ERewardType::Science,    ERewardType::Usdt,      ERewardType::Hard_Currency};
  std::vector<Reward> all;
  for (const DailyBoxesRewardVo& row : box.Rewards) {
    const auto kind = static_cast<std::size_t>(row.RewardType);
    if (kind >= std::size(kTypes)) {
      LogWarning("[DailyBoxes] nobody knows reward " + std::to_string(kind));
      continue;
    }
    Reward reward{.Type = kTypes[kind], .Amount = row.Value};
    if (reward.Type == ERewardType::CoachShift) reward.Id = static_cast<int>(row.Value.ToInt64());
    if (reward.Id || kind <= 1) reward.Amount = 1;
    all.push_back(std::move(reward));
  }
  return all;
}
