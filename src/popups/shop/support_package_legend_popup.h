#pragma once
#include <string>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class ShopElementTower;

/// Recommends a legendary tower that the player doesn't own, after they have lost against it.
class SupportPackageLegendPopup : public Popup {
 public:
  void SetData(VizaType towerType, const std::string& productId);
  void OnInfoButtonClicked();
  void OnCreated() override;
  void OnFrame() override;
  void Preview();

 private:
  Ref<Label> descLabel, priceLabel, discountPriceLabel, valueFactorLabel;
  Ref<ShopElementTower> towerImage;
  VizaType m_tower{};
  int m_closesAt = 0;  // Unix seconds
  COMPONENT(SupportPackageLegendPopup, Popup, descLabel, priceLabel, discountPriceLabel, valueFactorLabel,
            towerImage, OnInfoButtonClicked, Preview)
};

}  // namespace Viza
