#include "game/home/home.h"

#include "engine/element/plain_front_end.h"
#include "game/core/lessons/lessons.h"
#include "game/core/windows/window.h"
#include "game/shop/shop.h"

namespace {
struct Slot {
  std::string path;
  ItemEntity* item;  // in it, if one is
};
std::vector<Slot> SlotsIn(Scope& game, EHangarType type, const std::string& list) {
  std::vector<Slot> slots;
  for (const HangarEntity* slot : game.Get<HangarsService>().OfType(type)) {
    slots.push_back({list + "." + std::to_string(slots.size()) + ".item",
                     slot->Has<ItemUid>() ? game.Get<ItemContext>().Find<ItemUid>(slot->Get<ItemUid>()) : nullptr});
  }
  return slots;
}

FingerMove Merge(Scope& game, const std::vector<Slot>& idle, const std::vector<Slot>& all) {
  const UpgradeItemService& upgrades = game.Get<UpgradeItemService>();
  for (const Slot& one : idle) {
    for (const Slot& other : all) {
      if (one.item != other.item && upgrades.CheckUnitsUpgrade(*one.item, *other.item)) return {one.path, other.path};
    }
  }
  return {};
}
}  // namespace

FingerMove NextPatientMove(Scope& game) {
  const auto open = game.Get<WindowsController>().Windows();
  if (open.empty()) return {};
  const TutorialService& lessons = game.Get<TutorialService>();
  if (const StepVo* step = lessons.Shown()) {
    const std::string& shown = step->Filter.empty() ? step->ElementHighlight : step->Filter[0];
    const Element* element = shown.empty() ? nullptr : FindInSight(game.Get<ElementTree>(), shown);
    return element && element->IsOpen() ? FingerMove{shown, step->DragTo} : FingerMove{};
  }
  if (open[0]->Name() == "BossFight") {
    std::vector<Slot> all = SlotsIn(game, EHangarType::BossCommon, "bossCommon");
    for (Slot& slot : SlotsIn(game, EHangarType::Battle, "bossBattle")) all.push_back(std::move(slot));
    std::erase_if(all, [](const Slot& slot) { return !slot.item; });
    return Merge(game, all, all);
  }
  if (open[0]->Name() != "Home") {  // whatever it has to say
    for (const char* way_out : {"close", "ok", "claimButton", "repeatButton"}) {
      const Element* button = FindInSight(game.Get<ElementTree>(), way_out);
      if (button && button->Seen().interactable) return {way_out, ""};
    }
    return {};
  }

  if (lessons.CurrentTutorial()) return {};  // the next step is soon there

  std::vector<Slot> idle, all;
  for (const Slot& slot : SlotsIn(game, EHangarType::Common, "hangars")) {
    if (!slot.item) continue;
    if (!slot.item->Has<ItemLevel>()) {
      if (slot.item->Has<Opening>()) continue;
      return {slot.path, ""};
    }
    all.push_back(slot);
    if (!slot.item->Has<WorkingItem>()) idle.push_back(slot);
  }
  std::ranges::stable_sort(idle, {}, [](const Slot& slot) { return slot.item->Get<ItemLevel>(); });

  if (FingerMove merge = Merge(game, idle, all); !merge.from.empty()) return merge;
  if (!idle.empty() && game.Get<WorkingUnitService>().HasFreePlaces()) return {idle.back().path, "runway"};
  if (!game.Get<HangarsService>().CheckFreeDefaultHangarExists()) {
    return idle.empty() ? FingerMove{} : FingerMove{idle.front().path, "trashBin"};
  }
  const UnitShopEntity* offer = game.Get<UnitShopService>().GetFastBuyUnit();
  const bool can_pay =
      offer && game.Get<CurrencyService>().IsCanBuy(CurrencyVo{ECurrencyType::Soft, offer->Get<CurrentCurrency>()});
  return can_pay ? FingerMove{"fastBuy.buy", ""} : FingerMove{};
}
