#pragma once
#include "engine/component_type.h"

namespace Viza {

/// A stall of the shop's page. The page starts it and tells it whether it can be seen.
class ShopSection : public Component {
 public:
  /// Once, when the player's record is there.
  virtual void Init() = 0;
  virtual void OnPanelVisible(bool /*visible*/) {}

 protected:
  COMPONENT(ShopSection, Component)
};

}  // namespace Viza
