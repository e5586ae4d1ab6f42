#pragma once
#include "lobby/shop/shop_section.h"

namespace Viza {

class ShopItem;
class ShopQuoriTicketItem;

/// The permanent chests: one for co-op tickets, the others for diamonds.
class ShopQuoriChests : public ShopSection {
 public:
  void Init() override;
  void OnClickedInfoButton();
  void Preview();

 private:
  void Refresh();

  Ref<ShopQuoriTicketItem> ticketItem;
  std::vector<Ref<ShopItem>> items;
  COMPONENT(ShopQuoriChests, ShopSection, ticketItem, items, OnClickedInfoButton, Preview)
};

}  // namespace Viza
