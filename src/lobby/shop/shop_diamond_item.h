#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/products_list.h"

namespace Viza {

/// A pack of diamonds with the store's price.
class ShopDiamondItem : public Component {
 public:
  void SetItem(const ProductsList::Diamond& product, int index, bool isOnePlusOne);
  void OnClick();

 private:
  Ref<Image> icon;
  Ref<Label> title, diamondAmount, diamondX2Amount, price;
  Ref<SceneObject> amountRedLine;
  Ref<SceneObject> saleOff, valuable, special;  // tags; at most one is shown
  COMPONENT(ShopDiamondItem, Component, icon, title, diamondAmount, diamondX2Amount, price, amountRedLine,
            saleOff, valuable, special, OnClick)
};

}  // namespace Viza
