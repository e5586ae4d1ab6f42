#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

class PendingCover;

/// Sells coins for diamonds. Once a day the first item is free for watching an advertisement.
class ShopCoinItem : public Component {
 public:
  void SetItem(int newIndex, int diamonds, int newCoins);
  void OnClick();

 private:
  void BindPriceState();
  void AskToBuy();
  void Buy(int diamonds);
  void BuyAdCoins();

  Ref<PendingCover> cover;
  Ref<Image> icon;
  Ref<Label> title, coinAmount, price;
  Ref<SceneObject> priceDiamondObject, priceAdvertisementObject, redBadge;
  int index = 0, priceDiamonds = 0, coins = 0;
  bool popupOpened = false;    // the confirmation popup is open
  bool advertisement = false;  // the price is an advertisement now
  COMPONENT(ShopCoinItem, Component, cover, icon, title, coinAmount, price, priceDiamondObject,
            priceAdvertisementObject, redBadge, OnClick)
};

}  // namespace Viza
