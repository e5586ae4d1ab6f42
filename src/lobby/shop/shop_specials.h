#pragma once
#include "engine/draw/label.h"
#include "lobby/shop/shop_section.h"
#include "rules/time_helper.h"

namespace Viza {

class ShopSpecialItem;
class UIPageController;

/// The offers at the top of the shop, in three rows: chests for coins or diamonds, packages for this player,
/// and the season's offers. A row without offers is hidden.
class ShopSpecials : public ShopSection {
 public:
  void Init() override;
  void OnPanelVisible(bool isVisible) override { visible = isVisible; }
  void OnFrame() override;
  void Preview();
  void PreviewStarter();

 private:
  void Bind();
  void CheckSpecialDeal();  // requests new offers if it is time
  void Open(ShopSpecialItem& item);

  Ref<UIPageController> extraParent, specialParent, seasonParent;  // each page is a ShopSpecialItem
  TimeHelper::SecondTicker m_updateTimer;
  bool visible = false;
  COMPONENT(ShopSpecials, ShopSection, extraParent, specialParent, seasonParent, Preview, PreviewStarter)
};

}  // namespace Viza
