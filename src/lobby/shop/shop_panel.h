#pragma once
#include "engine/routine.h"
#include "lobby/scene/base_panel.h"

namespace Viza {

class ShopSection;

/// The shop page. It consists of several ShopSection components.
class ShopPanel : public BasePanel {
 public:
  ShopPanel() : BasePanel(PageType::Shop) {}
  void OnStarted() override;
  void OnPanelVisible(bool isVisible) override;
  void OpenRefundDetails();

 private:
  std::vector<ShopSection*> Sections() const;
  Routine StartSections();

  Ref<SceneObject> shopNotice;  // information about refunds; only shown if the language is Korean
  bool m_areSectionsStarted = false;
  COMPONENT(ShopPanel, BasePanel, shopNotice, OpenRefundDetails)
};

}  // namespace Viza
