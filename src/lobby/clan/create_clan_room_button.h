#pragma once
#include <functional>

#include "core/popups/ui_component.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// Opens the choice of game modes to play with the clan.
class CreateClanRoomButton : public UIComponent {
 public:
  std::function<void(GameMode)> OnModeChosen;

  bool IsOpen() const { return menuPanel->IsSelfActive(); }
  void Close() { menuPanel->SetActive(false); }
  void Toggle() { menuPanel->SetActive(!IsOpen()); }

  void OnFrame() override;
  void OnDisabled() override { Close(); }

 private:
  void OnModeClicked(GameMode mode);

  Ref<SceneObject> menuPanel;
  COMPONENT(CreateClanRoomButton, UIComponent, menuPanel, Toggle, OnModeClicked)
};

}  // namespace Viza
