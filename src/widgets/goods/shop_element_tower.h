#pragma once
#include "rules/towers/tower_types.h"
#include "rules/towers/viza_type.h"
#include "widgets/goods/shop_element.h"

namespace Viza {

/// Shows cards of a tower as one item of an offer.
class ShopElementTower : public ShopElement {
 public:
  /// `limitedId` is above 0 for a limited edition.
  void SetTower(VizaType type, int count, int limitedId = 0, bool noAmountBack = false);
  void Preview() { SetTower(VizaType::SolarWind, 2, 1); }

 private:
  Ref<SceneObject> limitedObject, legendBack;  // both may be absent
  COMPONENT(ShopElementTower, ShopElement, limitedObject, legendBack, Preview)
};

}  // namespace Viza
