// The lesson that leads to the unit shop, where the player gets a tobb for nothing.
#include "game/core/lessons/lessons.h"
#include "game/shop/shop.h"

namespace {
constexpr int kBelowBest = 2;  // levels

const Lesson kShop{
    "UnitShopIntro",
    {
        {.Name = "UnitShopIntro",
         .Window = "Home",
         .ElementHighlight = "UnitShopButton",
         .Event = {"game.unitshoptutorialopened"},
         .Prepare = [](Scope& game, StepVo&) { return game.Get<UnitShopService>().ActivateTutorial(kBelowBest); }},
        {.Name = "TakeUnit", .Window = "UnitShop", .ElementHighlight = "TakeTutorialUnit", .Event = {"game.freeunit"}},
    }};
}  // namespace
