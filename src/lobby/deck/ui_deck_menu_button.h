#pragma once
#include <optional>

#include "core/components/disable_button.h"
#include "core/popups/ui_component.h"
#include "core/scenes/scene_event_bus.h"

namespace Viza {

/// Copies the selected deck, or replaces it by a deck that was copied here or from a player's profile.
class UIDeckMenuButton : public UIComponent {
 public:
  bool IsOpen() const { return menuPanel->IsActiveInScene(); }
  void Close() { menuPanel->SetActive(false); }
  void Toggle() { menuPanel->SetActive(!menuPanel->IsSelfActive()); }
  void Copy();
  void Paste();

  void OnCreated() override;
  /// Closes the menu when the player touches something else.
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void UpdatePasteButton();
  Ref<SceneObject> menuPanel;
  Ref<DisableButton> pasteButton;
  std::optional<SceneEventSubscribeKey> m_subscribeKey;
  COMPONENT(UIDeckMenuButton, UIComponent, menuPanel, pasteButton, Toggle, Copy, Paste)
};

}  // namespace Viza
