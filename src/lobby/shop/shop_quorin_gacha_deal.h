#pragma once
#include "lobby/shop/shop_section.h"

namespace Viza {

class TicketChest;

/// Two chests that are opened with tickets: one with those of the Quorin modes, one with platinum tickets.
class ShopQuorinGachaDeal : public ShopSection {
 public:
  void Init() override;
  void Preview();

 private:
  void BindItem();

  Ref<TicketChest> quorin, platinum;
  COMPONENT(ShopQuorinGachaDeal, ShopSection, quorin, platinum, Preview)
};

}  // namespace Viza
