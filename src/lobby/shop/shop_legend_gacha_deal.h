#pragma once
#include <vector>

#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "lobby/shop/shop_section.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class PendingCover;

/// Sells the legendary chest for diamonds, one or ten at once. Each day, some of its towers have a higher
/// chance than usual.
class ShopLegendGachaDeal : public ShopSection {
 public:
  void Init() override;
  void OpenGacha(int amount);
  void OnClickedInfoButton();  // shows the chances of the chest's towers
  void OnHelpClicked();
  /// Shows information about a tower of `chanceUpTowerTypes`, by its index.
  void OnTowerClicked(int index);

  void OnFrame() override;
  void Preview();

 private:
  void BindItem();
  void BindDiamondLabel();
  void BindGachaInfo();

  Ref<PendingCover> pendingCover;
  Ref<Label> legendaryProbabilityLabel, legendaryGuarantees1Label, legendaryGuarantees2Label;
  Ref<Label> legendaryDiamond1PriceLabel, legendaryDiamond10PriceLabel, chanceUpLabel;
  std::vector<Ref<Button>> chanceUpRewards;  // the parent of each also contains its podium
  std::vector<VizaType> chanceUpTowerTypes;
  int m_boundAt = 0;  // time of the last BindGachaInfo; 0: never
  COMPONENT(ShopLegendGachaDeal, ShopSection, pendingCover, legendaryProbabilityLabel,
            legendaryGuarantees1Label, legendaryGuarantees2Label, legendaryDiamond1PriceLabel,
            legendaryDiamond10PriceLabel, chanceUpLabel, chanceUpRewards, OpenGacha, OnClickedInfoButton,
            OnHelpClicked, OnTowerClicked, Preview)
};

}  // namespace Viza
