#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "rules/time_helper.h"

namespace Viza {

class AdvertisementProductView;

/// Lists the products that players get for watching advertisements. Each has a daily limit.
class AdvertisementStorePopup : public Popup {
 public:
  void Populate();
  void OnFrame() override;
  void Preview();

 private:
  TemplateName productTemplate;
  Ref<SceneObject> list;
  std::vector<Ref<AdvertisementProductView>> m_productViews;
  TimeHelper::SecondTicker m_updateTimer;
  COMPONENT(AdvertisementStorePopup, Popup, productTemplate, list, Preview)
};

}  // namespace Viza
