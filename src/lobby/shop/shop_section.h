#pragma once
#include "engine/component_type.h"

namespace Viza {

class ShopSection : public Component {
 public:
  /// Called once, as soon as the player's data is available.
  virtual void Init() = 0;
  virtual void OnPanelVisible(bool /*visible*/) {}

 protected:
  COMPONENT(ShopSection, Component)
};

}  // namespace Viza
