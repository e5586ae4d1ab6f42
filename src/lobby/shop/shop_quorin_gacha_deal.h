#pragma once
#include "lobby/shop/shop_section.h"

namespace Viza {

class TicketChest;

/// The shop's section with the Quorin chest and the platinum chest.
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
