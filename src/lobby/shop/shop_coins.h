/*
 * Declares the shop section that sells coins; its items are linked in the scene, and their number
 * limits the offers shown.
 */
#pragma once
#include "lobby/shop/shop_section.h"

namespace Viza {

class ShopCoinItem;

class ShopCoins : public ShopSection {
 public:
  void Init() override;
  void OnClickedInfoButton();
  void Preview() { Init(); }

 private:
  void Refresh();

  std::vector<Ref<ShopCoinItem>> items;
  COMPONENT(ShopCoins, ShopSection, items, OnClickedInfoButton, Preview)
};

}  // namespace Viza
