// Taps random buttons. None may lead to an error, and in the end the game and the server agree on what the player owns.
#include "engine/record/table.h"
#include "game/bingo/bingo.h"
#include "game/cards/cards.h"
#include "game/core/economy/balances.h"
#include "game/core/loading/scene_loading.h"
#include "game/core/unlocks/unlocks.h"
#include "game/lootboxes/lootboxes.h"
#include "server/lootboxes.h"
#include "server/testing.h"

namespace {
constexpr const char* kWindows[] = {"Home",       "InApp",          "CardsList",  "CoachSelection",
                                    "Bingo",      "SlotMachine",    "UnitGamble", "FortunesWheelWindow",
                                    "Events",     "QuestsWindow",   "SpeedBoost", "Tournament",
                                    "Withdrawal", "LevelLocations", "UnitShop",   "CareerWindow"};

struct AnyTap : testing::TestWithParam<int>, WholeGame {
  AnyTap() {
    OpenAll(Get<Table<GameContentVo>>());
    Load();
    Player me = Me();
    me.Credit("BHARD", 3000);
    me.Set(Player::kScience, 20'000);
    for (const int kind : {2, 4}) GiveLootbox(me, kind, 5);
    Load();
  }

  // Taps a random button that can be pressed now.
  void Tap() {
    std::vector<const Element*> all;
    const auto look = [&all](const auto& look, const Element& in) -> void {
      for (const Element* child : in.Children()) {
        if (!child->IsActive()) continue;
        if (child->Kind() == ElementKind::Button && child->IsOpen()) all.push_back(child);
        look(look, *child);
      }
    };
    auto& tree = Get<ElementTree>();
    look(look, tree.Root());
    if (all.empty()) return;
    const int one = all[static_cast<std::size_t>(chance.Below(static_cast<int>(all.size())))]->Id();
    for (const auto act : {Act::Press, Act::Release}) {
      tree.Report({.kind = act, .element = one});
      Frame();
    }
  }

  std::map<std::string, std::string> Owns() {
    std::map<std::string, std::string> owns{{"zirn", Zirn().ToString()}};
    for (const auto type : {ECurrencyType::Science, ECurrencyType::SlotMachineEnergy})
      owns["balance " + std::to_string(static_cast<int>(type))] = Get<CurrencyService>().Amount(type).ToString();
    for (const LootboxEntity& box : Get<LootboxContext>().With<Id, Amount>())
      owns["parcel " + std::to_string(box.Get<Id>())] = std::to_string(box.Get<Amount>());
    for (const CardEntity& card : Get<CardContext>().With<Id, cards::Level>())
      owns["card " + std::to_string(card.Get<Id>())] =
          std::to_string(card.Get<cards::Level>()) + "/" + std::to_string(card.GetOr<cards::Experience>(0));
    for (const BingoNFTEntity& card : Get<BingoNFTContext>().With<Id, Amount>())
      owns["postcard " + std::to_string(card.Get<Id>())] = std::to_string(card.Get<Amount>());
    return owns;
  }
  Random chance{static_cast<std::uint64_t>(GetParam())};
};
}  // namespace

TEST_P(AnyTap, IsNoErrorAndCostsWhatTheServerSays) {
  for (int i = 0; i < 400; ++i) {
    if (Get<SceneLoadingService>().IsLoading()) Wait(5);  // after a change of language or player
    if (chance.Below(12) == 0) Open(kWindows[chance.Below(static_cast<int>(std::size(kWindows)))]);
    Tap();
    if (chance.Below(4) == 0) Wait(3 * chance.Share());
  }
  Wait(20);
  const auto before = Owns();
  Load();
  Wait(1);  // the pennies arrive a little after the start
  EXPECT_EQ(before, Owns());
}
INSTANTIATE_TEST_SUITE_P(ManyPlayers, AnyTap, testing::Range(1, kMemoryChecks ? 3 : 11));
