#include "game/home/home.h"

#include "engine/element/plain_front_end.h"
#include "game/core/windows/window.h"
#include "game/shop/shop.h"

FingerMove NextPatientMove(Scope& game) {
  const auto open = game.Get<WindowsController>().Windows();
  if (open.empty()) return {};
  if (open[0]->Name() != "Home") {  // whatever it has to say
    for (const char* way_out : {"close", "ok"}) {
      const Element* button = FindInSight(game.Get<ElementTree>(), way_out);
      if (button && button->Seen().interactable) return {way_out, ""};
    }
    return {};
  }

  struct Slot {
    std::string path;
    ItemEntity* unit;  // in it, if one is
  };
  ItemContext& items = game.Get<ItemContext>();
  std::vector<Slot> idle, all;
  int row = 0;
  for (const HangarEntity* slot : game.Get<HangarsService>().OfType(EHangarType::Common)) {
    const std::string path = "hangars." + std::to_string(row++) + ".item";
    ItemEntity* item = slot->Has<ItemUid>() ? items.Find<ItemUid>(slot->Get<ItemUid>()) : nullptr;
    if (!item) continue;
    if (!item->Has<ItemLevel>()) {
      if (item->Has<Opening>()) continue;
      return {path, ""};
    }
    all.push_back({path, item});
    if (!item->Has<WorkingItem>()) idle.push_back({path, item});
  }
  std::ranges::stable_sort(idle, {}, [](const Slot& slot) { return slot.unit->Get<ItemLevel>(); });

  const UpgradeItemService& upgrades = game.Get<UpgradeItemService>();
  for (const Slot& one : idle) {
    for (const Slot& other : all) {
      if (one.unit != other.unit && upgrades.CheckUnitsUpgrade(*one.unit, *other.unit)) return {one.path, other.path};
    }
  }
  if (!idle.empty() && game.Get<WorkingUnitService>().HasFreePlaces()) return {idle.back().path, "runway"};
  if (!game.Get<HangarsService>().CheckFreeDefaultHangarExists()) {
    return idle.empty() ? FingerMove{} : FingerMove{idle.front().path, "trashBin"};
  }
  const UnitShopEntity* offer = game.Get<UnitShopService>().GetFastBuyUnit();
  const bool can_pay =
      offer && game.Get<CurrencyService>().IsCanBuy(CurrencyVo{ECurrencyType::Soft, offer->Get<CurrentCurrency>()});
  return can_pay ? FingerMove{"fastBuy.buy", ""} : FingerMove{};
}
