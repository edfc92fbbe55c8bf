// Helpers for tests of the board.
#pragma once
#include "game/board/slots.h"

// "1 - 3* b ": the levels of the units by their slots, * for one on the runway, b for a box
inline std::string SlotsOf(Scope& game) {
  std::string text;
  HangarsService& hangars = game.Get<HangarsService>();
  for (HangarEntity* slot : hangars.OfType(EHangarType::Common)) {
    const ItemEntity* item = hangars.ItemIn(*slot);
    text += !item ? "-" : item->Has<ItemLevel>() ? std::to_string(item->Get<ItemLevel>()) : "b";
    if (item && item->Has<WorkingItem>()) text += "*";
    text += " ";
  }
  return text;
}
