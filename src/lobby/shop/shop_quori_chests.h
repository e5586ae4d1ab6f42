#pragma once
#include "lobby/shop/shop_section.h"

namespace Viza {

class ShopItem;
class ShopQuoriTicketItem;

/// The shop section with the permanent chests. One costs co-op tickets, the others cost diamonds.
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
