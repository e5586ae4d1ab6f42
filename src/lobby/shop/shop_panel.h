#pragma once
#include "engine/routine.h"
#include "engine/ui/scroll_view.h"
#include "lobby/frame/base_panel.h"

namespace Viza {

class ShopSection;

/// The page of everything that can be bought: stalls below each other, each a ShopSection of its own.
class ShopPanel : public BasePanel {
 public:
  ShopPanel() : BasePanel(PageType::Shop) {}
  void OnStarted() override;
  void OnPanelVisible(bool isVisible) override;
  /// Brings the place into the middle, or its upper edge to the top when it is too long for that.
  ScrollTargetContent* ScrollTo(std::string_view key, bool immediately) override;
  void OpenRefundDetails();

 private:
  std::vector<ShopSection*> Sections() const;
  Routine StartSections();

  Ref<ScrollView> scroll;
  Ref<SceneObject> shopNotice;  // on refunds, where the law asks for it
  bool m_isStarted = false;
  COMPONENT(ShopPanel, BasePanel, scroll, shopNotice, OpenRefundDetails)
};

}  // namespace Viza
