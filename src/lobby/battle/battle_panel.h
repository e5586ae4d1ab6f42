#pragma once
#include <functional>

#include "lobby/frame/base_panel.h"
#include "lobby/frame/menu_box.h"

namespace Viza {

/// The page that the lobby opens with: from here the player goes into a battle.
class BattlePanel : public BasePanel {
 public:
  BattlePanel() : BasePanel(PageType::Battle) {}
  std::function<void()> OnClickBattleButton, OnClickCoopButton;  // set by the scene
  void OnPanelChanged(bool isCurrent) override {
    BasePanel::OnPanelChanged(isCurrent);
    menuBox->HideMenuBox();
  }

 private:
  void OnBattle() {
    if (OnClickBattleButton) OnClickBattleButton();
  }
  void OnCoop() {
    if (OnClickCoopButton) OnClickCoopButton();
  }
  Ref<MenuBox> menuBox;
  COMPONENT(BattlePanel, BasePanel, menuBox, OnBattle, OnCoop)
};

}  // namespace Viza
