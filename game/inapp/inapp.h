// The shop for zirn: shelves, one below the other. Each belongs to the feature that sells there, and is painted by the .qml of
// its view:
//
//   class ParcelShelf : public ShopShelf<ParcelShelfView> {
//    public:
//     ParcelShelf() : ShopShelf(EShopCategory::LootBoxes) {}
//     void OnShow() override { ... }                     // the player looks at the shop
//   };
//   game.Bind<ParcelShelf>().As<IShopShelf>();
//
// In which order they stand says ShopCategoryDatabase. SignalInAppStoreScroll leads the player to one of them.
#pragma once
#include "engine/element/element.h"
#include "game/hud/hud.h"

class IShopShelf {
 public:
  virtual ~IShopShelf() = default;
  virtual void OnShow() {}
  virtual void OnHide() {}

  const EShopCategory Category;  // None: beside all others, such as a panel
  View& Shelf;

 protected:
  IShopShelf(EShopCategory category, View& shelf) : Category(category), Shelf(shelf) {}
};

template <class V>
class ShopShelf : public IShopShelf {
 protected:
  explicit ShopShelf(EShopCategory category) : IShopShelf(category, view_) {}
  V view_;
};
