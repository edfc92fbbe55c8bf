// Parcels: one kind is free every few hours, the others are bought. Of each kind there are only some a day.
#include <algorithm>
#include <map>

#include "engine/record/describe.h"
#include "game/lootboxes/requests.h"
#include "server/bingo.h"
#include "server/captcha.h"
#include "server/draw.h"
#include "server/jackpots.h"
#include "server/lootboxes.h"
#include "server/rewards.h"

namespace {
// What the server keeps of one kind of parcel for a player.
struct LootboxStock {
  int owned = 0, today = 0;  // today: how many free ones were opened, or others bought
  std::int64_t day = 0, lastOpenTime = 0;
  int zirn = -1;  // in the next parcel. Drawn beforehand, because players may see it
};
}  // namespace
RECORD(LootboxStock, owned, today, day, lastOpenTime, zirn)

LootboxSettingsDatabase& LootboxesOfServer() {
  static LootboxSettingsDatabase boxes;
  return boxes;
}

namespace {
const LootboxSettingsVo& Box(int id) {
  const LootboxSettingsVo* box = LootboxesOfServer().Find(&LootboxSettingsVo::Id, id);
  if (!box) throw Refusal{ErrorCode::InvalidLootboxId};
  return *box;
}

int DrawZirn(Player& player, const LootboxSettingsVo& box) {
  return Draw(player.Chance(), box.Rewards.ZirnRewards, &ZirnRewardSettingsVo::Weight).Amount;
}

std::string KeyOf(const LootboxSettingsVo& box) { return "lootbox." + std::to_string(box.Id); }
LootboxStock StockOf(Player& player, const LootboxSettingsVo& box) {
  auto stock = player.Get<LootboxStock>(KeyOf(box));
  if (const std::int64_t day = player.Today(); stock.day != day) {
    if (stock.today >= box.MaxAvailable) stock.lastOpenTime = 0;  // no wait after midnight if all of a day were opened
    stock.day = day;
    stock.today = 0;
  }
  stock.lastOpenTime = player.Past(stock.lastOpenTime);
  if (stock.zirn < 0) stock.zirn = DrawZirn(player, box);
  return stock;
}

const Answer<GetLootboxesInfo> kInfo = [](Player& player, const GetLootboxesInfo&) {
  LootboxesInfoValue value;
  for (const LootboxSettingsVo& box : LootboxesOfServer().Rows()) {
    const LootboxStock stock = StockOf(player, box);
    player.Set(KeyOf(box), stock);
    if (box.Cooldown) {
      value.CooldownedLootboxes.push_back(
          {box.Id, stock.today, stock.lastOpenTime, std::to_string(stock.zirn), stock.owned});
    } else {
      value.UsualLootboxes.push_back({box.Id, stock.owned, std::to_string(stock.zirn), stock.today});
    }
  }
  return value;
};

const Answer<GetUsualLootboxTime> kTime = [](Player& player, const GetUsualLootboxTime&) -> UsualLootboxTimeValue {
  const std::int64_t midnight = player.Midnight();
  return {midnight, midnight};
};

const Answer<BuyLootbox> kBuy = [](Player& player, const BuyLootbox& ask) -> BuyLootboxValue {
  const LootboxSettingsVo& box = Box(ask.lootboxId);
  LootboxStock stock = StockOf(player, box);
  if (box.Type == ELootboxType::FreeLootbox) throw Refusal{ErrorCode::InvalidPurchase};
  if (stock.today >= box.MaxAvailable) throw Refusal{ErrorCode::UsersLootboxAmountIsNotEnough};
  player.Charge(box.Price);
  for (const EJackpot jackpot : {EJackpot::Lootbox, EJackpot::Bingo}) FeedJackpot(player, jackpot, box.Price);
  ++stock.today;
  ++stock.owned;
  player.Set(KeyOf(box), stock);
  return {box.Price, box.Id};
};

// Takes a parcel from the player's stock, or else the free one. Refuses when there is neither.
void TakeOne(const Player& player, const LootboxSettingsVo& box, LootboxStock& stock) {
  if (stock.owned > 0) {
    --stock.owned;
  } else if (box.Cooldown) {
    if (!player.HavePassed(box.Cooldown, stock.lastOpenTime) || stock.today >= box.MaxAvailable)
      throw Refusal{ErrorCode::LootboxIsOnCooldown};
    ++stock.today;
    stock.lastOpenTime = player.NowMs();
  } else {
    throw Refusal{ErrorCode::UsersLootboxAmountIsNotEnough};
  }
}

int Between(Random& chance, int least, int most) { return least + chance.Below(most - least + 1); }

// Draws a card of the places that the player has reached, or else of the next place that has cards of this rarity.
CardReward DrawCard(Random& chance, const CardRewardSettingsVo& reward, int place) {
  static const CardSettingsDatabase cards;
  std::map<int, std::vector<int>> by_place;
  for (const CardSettingsVo& card : cards.Rows()) {
    if (card.Rarity == reward.Rarity) by_place[card.RequiredMapLevel].push_back(card.Id);
  }
  std::vector<int> ids;
  for (const auto& [from, some] : by_place) {
    if (ids.empty() || from <= place) ids.insert(ids.end(), some.begin(), some.end());
  }
  return {ids.at(chance.Below(static_cast<int>(ids.size()))),
          Between(chance, reward.DropAmountMin, reward.DropAmountMax)};
}

const Answer<OpenLootbox> kOpen = [](Player& player, const OpenLootbox& ask) {
  const LootboxSettingsVo& box = Box(ask.lootboxId);
  CountOpening(player);
  LootboxStock stock = StockOf(player, box);
  TakeOne(player, box, stock);

  Random& chance = player.Chance();
  const auto& science = box.Rewards.ScienceReward;
  OpenLootboxValue value{.LootboxId = box.Id,
                         .ScienceReward = Between(chance, science.ScienceMin, science.ScienceMax),
                         .HardReward = stock.zirn};
  for (const CardRewardSettingsVo& reward : box.Rewards.CardRewards) {
    int drops = reward.ObligatoryAmount;
    for (int i = 0; i < reward.AdditionalAmount; ++i) drops += chance.Share() < reward.AdditionalDropProbability;
    while (drops-- > 0) value.CardRewards.push_back(DrawCard(chance, reward, player.Get<int>(Player::kPlace, 1)));
  }
  if (ask.postcards) value.BingoItemRewards = DrawBingoItems(player, box.Rewards.BingoItemReward);
  Grant(player, {ERewardType::Science, value.ScienceReward});
  Grant(player, {ERewardType::Hard_Currency, value.HardReward});
  for (const CardReward& card : value.CardRewards) Grant(player, {ERewardType::Card, card.amount, card.id});
  for (const BingoItemReward& item : value.BingoItemRewards)
    Grant(player, {ERewardType::BingoItem, item.amount, item.id});

  stock.zirn = DrawZirn(player, box);
  value.NextHardReward = std::to_string(stock.zirn);
  player.Set(KeyOf(box), stock);

  value.JackpotPool = JackpotPoolOf(player, EJackpot::Lootbox).ToString();
  const bool wins = chance.Share() < LootboxesOfServer().GetJackpotChance(box.Id, Jackpots());
  value.JackpotReward = wins ? PayJackpot(player, EJackpot::Lootbox).ToString() : "0";
  return value;
};
}  // namespace

void GiveLootbox(Player& player, int id, int amount) {
  const LootboxSettingsVo& box = Box(id);
  LootboxStock stock = StockOf(player, box);
  stock.owned += amount;
  if (!box.Cooldown) stock.today = std::min(stock.today + amount, box.MaxAvailable);  // gifts count as bought today
  player.Set(KeyOf(box), stock);
}

void DelayFreeLootboxes(Player& player) {
  for (const LootboxSettingsVo& box : LootboxesOfServer().Rows()) {
    if (!box.Cooldown) continue;
    LootboxStock stock = StockOf(player, box);
    stock.lastOpenTime = player.NowMs();
    player.Set(KeyOf(box), stock);
  }
}
