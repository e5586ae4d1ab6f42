#pragma once
#include "engine/routine.h"
#include "lobby/frame/base_panel.h"

namespace Viza {

class ShopSection;

/// The page of everything that can be bought: stalls below each other, each a ShopSection of its own.
class ShopPanel : public BasePanel {
 public:
  ShopPanel() : BasePanel(PageType::Shop) {}
  void OnStarted() override;
  void OnPanelVisible(bool isVisible) override;
  void OpenRefundDetails();

 private:
  std::vector<ShopSection*> Sections() const;
  Routine StartSections();

  Ref<SceneObject> shopNotice;  // on refunds, where the law asks for it
  bool m_isStarted = false;
  COMPONENT(ShopPanel, BasePanel, shopNotice, OpenRefundDetails)
};

}  // namespace Viza
