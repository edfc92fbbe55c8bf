// Boxes that open once enough errands were collected on one day.
#include "game/daily_boxes/requests.h"
#include "server/quests.h"
#include "server/rewards.h"
#include "server/section.h"

namespace {
const ServerSection<DailyBoxesValue> kSection;
constexpr const char* kOpened = "dailyBoxes";

const std::vector<DailyBoxesVo>& Boxes() {
  static const Table<DailyBoxesValue> boxes;
  return boxes->dailyBoxesVos;
}

GetDailyBoxesValue StateOf(Player& player) {
  GetDailyBoxesValue value{.currentProgress = ErrandsDone(player)};
  const auto opened = player.GetToday<std::vector<int>>(kOpened);
  for (const DailyBoxesVo& box : Boxes()) {
    const bool is_opened = std::ranges::count(opened, box.Id) > 0;
    value.dailyBoxes.push_back({box.Id, is_opened, !is_opened && value.currentProgress >= box.QuestsAmount});
  }
  return value;
}

const Answer<GetDailyBoxes> kState = [](Player& player, const GetDailyBoxes&) { return StateOf(player); };

const Answer<ClaimDailyBoxes> kClaim = [](Player& player, const ClaimDailyBoxes&) -> ClaimDailyBoxesValue {
  player.NeedAccount();
  auto opened = player.GetToday<std::vector<int>>(kOpened);
  std::vector<int> claimed;
  std::vector<Reward> rewards;  // rewards of the same kind are added up
  for (const DailyBoxesState& state : StateOf(player).dailyBoxes) {
    if (!state.isAvailable) continue;
    claimed.push_back(state.id);
    for (const Reward& reward : RewardsOf(*FindRow(Boxes(), &DailyBoxesVo::Id, state.id))) {
      const auto same = std::ranges::find_if(
          rewards, [&](const Reward& other) { return other.Type == reward.Type && other.Id == reward.Id; });
      if (same == rewards.end()) {
        rewards.push_back(reward);
      } else {
        same->Amount += reward.Amount;
      }
    }
  }
  if (claimed.empty()) throw Refusal{ErrorCode::NotAllowed};
  opened.insert(opened.end(), claimed.begin(), claimed.end());
  player.SetToday(kOpened, opened);
  return {claimed, Pay(player, rewards)};
};
}  // namespace
