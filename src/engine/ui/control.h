#pragma once
#include "engine/draw/image.h"
#include "engine/ui/pointer.h"
#include "engine/ui/selection.h"

namespace Engine {

/// A picture that can be pressed: the base of buttons, toggles, sliders and text fields.
class Control : public Image, public ITouchDown, public ITouchUp, public ISelectable {
 public:
  bool interactable = true;  // false: it looks so, and refuses
  Sprite pressedSprite, disabledSprite;
  Event<> onPress, onRelease;

  /// It and every group above it allow it.
  bool IsInteractable() const;
  bool IsPressed() const { return m_isPressed; }

  void OnTouchDown(PointerEvent& event) override;
  void OnTouchUp(PointerEvent& event) override;
  bool CanBeSelected() const override { return IsInteractable(); }
  void OnDisabled() override;
  void Draw(Painter& painter) override;

 private:
  void Sink();
  void Rise();

  struct Sunk {
    Ref<SceneObject> part;
    Vec2 before, after;
  };
  std::vector<Sunk> m_sunk;  // what lies on the control goes down with it
  bool m_isPressed = false;
  COMPONENT(Control, Image, interactable, pressedSprite, disabledSprite, onPress, onRelease)
};

}  // namespace Engine
