#pragma once
#include <functional>

#include "lobby/frame/base_panel.h"

namespace Viza {

/// The page that the lobby opens with: from here the player goes into a battle.
class BattlePanel : public BasePanel {
 public:
  BattlePanel() : BasePanel(PageType::Battle) {}
  std::function<void()> OnClickBattleButton, OnClickCoopButton;  // set by the scene

 private:
  void OnBattle() {
    if (OnClickBattleButton) OnClickBattleButton();
  }
  void OnCoop() {
    if (OnClickCoopButton) OnClickCoopButton();
  }
  COMPONENT(BattlePanel, BasePanel, OnBattle, OnCoop)
};

}  // namespace Viza
