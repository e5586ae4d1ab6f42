#pragma once
#include "lobby/frame/base_panel.h"

namespace Viza {

/// The page of everything that can be bought.
class ShopPanel : public BasePanel {
 public:
  ShopPanel() : BasePanel(PageType::Shop) {}
  COMPONENT(ShopPanel, BasePanel)
};

}  // namespace Viza
