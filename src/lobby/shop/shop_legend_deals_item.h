#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

class PendingCover;
class RarityBack;
class VizaGauge;
struct LegendDeal;

/// A legendary tower with its price in real money.
class ShopLegendDealsItem : public Component {
 public:
  void SetItem(const LegendDeal& deal);
  /// Covers the item while new deals are requested.
  void SetRenewing(bool renewing);
  void OnClickBtn();

 private:
  Ref<Label> title, rarityTitle, mainVizaAmount, price;
  Ref<Image> mainVizaImage;
  Ref<RarityBack> rarityBack;
  Ref<VizaGauge> mainVizaGauge;
  Ref<SceneObject> mainVizaNewObject, priceBase, collectedBase;
  Ref<PendingCover> renewingCover;
  bool m_isCollected = false;
  COMPONENT(ShopLegendDealsItem, Component, title, rarityTitle, mainVizaAmount, price, mainVizaImage,
            rarityBack, mainVizaGauge, mainVizaNewObject, priceBase, collectedBase, renewingCover, OnClickBtn)
};

}  // namespace Viza
