#pragma once
#include "engine/ui/control.h"

namespace Engine {

/// Is on or off, and changes when it is tapped.
class Toggle : public Control, public ITapped {
 public:
  Sprite onSprite;  // `sprite` shows it off
  Event<bool> onChanged;

  bool IsOn() const { return on; }
  /// Raises `onChanged` if it is a change.
  void Set(bool newState);
  void SetSilently(bool newState) { on = newState; }

  void OnTapped(PointerEvent&) override {
    if (IsInteractable()) Set(!on);
  }
  void Draw(Painter& painter) override;

 private:
  bool on = false;  // named as in templates
  COMPONENT(Toggle, Control, onSprite, onChanged, on)
};

}  // namespace Engine
