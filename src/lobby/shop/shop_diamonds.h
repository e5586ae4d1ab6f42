#pragma once
#include "engine/component_type.h"
#include "lobby/shop/shop_section.h"

namespace Viza {

class ShopDiamondItem;

/// The section with the store's packs of diamonds.
class ShopDiamonds : public ShopSection {
 public:
  void Init() override;
  void OnClickedInfoButton();
  void Preview() { InitItems(); }
  void PreviewDoubled();

 private:
  void InitItems();

  std::vector<Ref<ShopDiamondItem>> items;
  Ref<SceneObject> itemTitle, eventObject;  // eventObject replaces itemTitle while packs are doubled
  COMPONENT(ShopDiamonds, ShopSection, items, itemTitle, eventObject, OnClickedInfoButton, Preview,
            PreviewDoubled)
};

}  // namespace Viza
