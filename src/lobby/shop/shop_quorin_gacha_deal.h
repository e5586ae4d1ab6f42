#pragma once
#include "lobby/shop/shop_section.h"

namespace Viza {

class TicketChest;

/// The Quorin chest and the platinum chest, which are opened with tickets.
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
