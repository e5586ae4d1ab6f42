#pragma once
#include <optional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "records/deals.h"

namespace Viza {

class RarityBack;
class VizaGauge;

/// Shows an offer of cards for a tower. Appears empty if there is no offer, or if it expired before the
/// player bought it.
class HotDealUpgradePackageItem : public Component {
 public:
  void SetItem(std::optional<HotDealUpgradePackage> data);
  /// Updates the remaining time. Empties the item when its offer has expired.
  void UpdateTimeLeft();
  void OnClick();

 private:
  void ShowLevels();

  Ref<RarityBack> rarityBack;
  Ref<Label> title, expiredAt, towerAmount, price, towerClassLevel, towerNextClassLevel;
  Ref<Image> towerImage;
  Ref<VizaGauge> towerGauge;
  Ref<SceneObject> uiShinies, priceObject, purchasedObject, emptyObject, goods, levels, towerNewObject;
  std::optional<HotDealUpgradePackage> m_data;
  COMPONENT(HotDealUpgradePackageItem, Component, rarityBack, title, expiredAt, towerAmount, price,
            towerClassLevel, towerNextClassLevel, towerImage, towerGauge, uiShinies, priceObject,
            purchasedObject, emptyObject, goods, levels, towerNewObject, OnClick)
};

}  // namespace Viza
