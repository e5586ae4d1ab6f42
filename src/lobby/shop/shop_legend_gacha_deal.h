#pragma once
#include <vector>

#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "lobby/shop/shop_section.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class PendingCover;

/// Sells the chest of legends for diamonds, one or ten at once. Some of its towers are likelier each day.
class ShopLegendGachaDeal : public ShopSection {
 public:
  void Init() override;
  void OpenGacha(int amount);
  void OnClickedInfoButton();  // of the chest
  void OnHelpClicked();
  /// All about the tower that stands at this place today.
  void OnTowerClicked(int place);

  void OnFrame() override;
  void Preview();

 private:
  void BindItem();
  void BindDiamondLabel();
  void BindGachaInfo();

  Ref<PendingCover> pendingCover;
  Ref<Label> legendaryProbabilityLabel, legendaryGuarantees1Label, legendaryGuarantees2Label;
  Ref<Label> legendaryDiamond1PriceLabel, legendaryDiamond10PriceLabel, chanceUpLabel;
  std::vector<Ref<Button>> chanceUpRewards;  // each on a podium of its own
  std::vector<VizaType> chanceUpTowerTypes;
  int m_boundAt = 0;  // 0: not yet
  COMPONENT(ShopLegendGachaDeal, ShopSection, pendingCover, legendaryProbabilityLabel,
            legendaryGuarantees1Label, legendaryGuarantees2Label, legendaryDiamond1PriceLabel,
            legendaryDiamond10PriceLabel, chanceUpLabel, chanceUpRewards, OpenGacha, OnClickedInfoButton,
            OnHelpClicked, OnTowerClicked, Preview)
};

}  // namespace Viza
