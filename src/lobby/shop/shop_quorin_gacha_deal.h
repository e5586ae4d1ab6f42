#pragma once
#include "lobby/shop/shop_section.h"

namespace Viza {

class TicketChest;

/// Two chests for tickets: those of the Quorin modes, and platinum ones.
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
