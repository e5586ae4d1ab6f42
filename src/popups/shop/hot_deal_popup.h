#pragma once
#include "core/popups/popup.h"
#include "engine/templates.h"
#include "rules/time_helper.h"

namespace Viza {

class HotDealUpgradePackageItem;
struct PlayerData_HotDeal;

/// Offers cards of towers for a short time. Each row has three places; those without an offer are empty.
class HotDealPopup : public Popup {
 public:
  void SetPopup(const PlayerData_HotDeal& hotDeal);
  void OnClickedInfoButton();
  void OnFrame() override;
  void Preview();

 private:
  TemplateName itemTemplate;
  Ref<SceneObject> list;
  std::vector<Ref<HotDealUpgradePackageItem>> items;
  TimeHelper::SecondTicker m_updateTimer;
  COMPONENT(HotDealPopup, Popup, itemTemplate, list, OnClickedInfoButton, Preview)
};

}  // namespace Viza
