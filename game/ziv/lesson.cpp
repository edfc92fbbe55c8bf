// The lesson in which Ziv comes, and the player takes his gift.
#include "game/core/lessons/lessons.h"
#include "game/ziv/ziv.h"

namespace {
const Lesson kZiv{"ZivBonus",
                  {
                      {.Name = "ZivBonusIntro",
                       .Window = "HomeWindow",
                       .ElementHighlight = "ZivBonusButton",
                       .Event = {"Window.ZivBonus.Open"},
                       .Prepare =
                           [](Scope& game, StepVo&) {
                             game.Get<SignalBus>().Fire(SignalActivateZivBonusTutorial{});
                             return true;
                           }},
                      {.Name = "TakeGift",
                       .Window = "ZivBonusWindow",
                       .ElementHighlight = "ZivFreeButton",
                       .Event = {"Window.ZivBonus.Close"}},
                  }};
}  // namespace
