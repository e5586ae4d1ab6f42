#pragma once
#include "engine/ui/control.h"

namespace Engine {

class Toggle : public Control, public ITapped {
 public:
  Sprite onSprite;  // shown while on; `sprite` is shown while off
  Event<bool> onChanged;

  bool IsOn() const { return on; }
  /// Raises `onChanged` if the state changes.
  void Set(bool newState);
  void SetSilently(bool newState) { on = newState; }

  void OnTapped(PointerEvent&) override {
    if (IsInteractable()) Set(!on);
  }
  void Draw(Painter& painter) override;

 private:
  bool on = false;  // without m_, because templates use this name
  COMPONENT(Toggle, Control, onSprite, onChanged, on)
};

}  // namespace Engine
