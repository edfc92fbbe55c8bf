#include "engine/number/short_display.h"
#include "game/app/feature.h"
#include "game/board/drag.h"
#include "game/board/location.h"
#include "game/home/home_view.h"
#include "game/shop/unit_shop.h"
#include "game/windows/signals.h"
#include "game/windows/ui_controller.h"

namespace {
class HomeController : public UiController<HomeView> {
 public:
  void OnScopeStart() {
    drag_.AddTarget(view_.trashBin, {EDragTargetType::TrashBin, {}});
    listens_ += signals_.On<SignalTrashBinUse>([this] { view_.trashBin.Play("Use"); });
    listens_ += bonuses_.OnIncomePerS([this](const BigInteger& income) {
      view_.incomePerSecond = SIUtils::GetValueWithSuffix(income);
    });
    CurrencyEntity& coins = currencies_.GetCurrency(ECurrencyType::Soft);
    const auto show = [this] { view_.coins = SIUtils::GetValueWithSuffix(currencies_.Amount(ECurrencyType::Soft)); };
    listens_ += coins.OnAdded<CurrencyAmount>(show);
    show();
    view_.unitShop.SetPicture("shop");
    listens_ += view_.unitShop.OnClick([this] { OpenWindow(signals_, "UnitShop"); });
    listens_ += signals_.On<SignalNewFastBuyUnit>([this](const SignalNewFastBuyUnit& offer) { Offer(*offer.Item); });
    listens_ += view_.fastBuy.buy.OnClick([this] {
      if (UnitShopEntity* item = shop_.GetFastBuyUnit()) shop_.BuyItem(*item, ECurrencyType::Soft, true);
    });
  }

 private:
  void Offer(UnitShopEntity& item) {
    view_.fastBuy.buy.SetPicture(sprites_.GetModel(item.Get<Level>()).Sprite);
    view_.fastBuy.level = std::to_string(item.Get<Level>());
    const auto show = [this, item = Ref(item)] {
      if (item) view_.fastBuy.price = SIUtils::GetValueWithSuffix(item->Get<CurrentCurrency>());
    };
    price_ = item.OnAdded<CurrentCurrency>(show);
    show();
  }

  DragAndDropService& drag_ = use;
  BonusTobbService& bonuses_ = use;
  CurrencyService& currencies_ = use;
  UnitShopService& shop_ = use;
  const SpriteUnitsDatabase& sprites_ = use;
  SignalBus& signals_ = use;
  Listening price_;
  Listenings listens_;
};

// The session begins: the board is there, and runners earn.
class GameService {
 public:
  void OnScopeStart() {
    game_.Set<Active>(true);
    bonuses_.InitializeAfterLoad();
    OpenWindow(signals_, "Home");
  }

 private:
  GameContext& game_ = use;
  BonusTobbService& bonuses_ = use;
  SignalBus& signals_ = use;
};

const Feature kHome{"home", nullptr, [](Scope& game) {
                      BindScreen<HomeController>(game);
                      game.Bind<GameService>().Order(20);
                    }};
}  // namespace
