#pragma once
#include "engine/draw/image.h"
#include "engine/ui/pointer.h"
#include "engine/ui/selection.h"

namespace Engine {

/// A picture that can be pressed. Base class of buttons, toggles, sliders and text fields.
class Control : public Image, public ITouchDown, public ITouchUp, public ISelectable {
 public:
  bool interactable = true;  // false: looks disabled, and can't be pressed
  Sprite pressedSprite, disabledSprite;
  Event<> onPress, onRelease;

  /// Whether this control and every CanvasGroup above it are interactable.
  bool IsInteractable() const;
  bool IsPressed() const { return m_isPressed; }

  void OnTouchDown(PointerEvent& event) override;
  void OnTouchUp(PointerEvent& event) override;
  bool CanBeSelected() const override { return IsInteractable(); }
  void OnDisabled() override;
  void Draw(Painter& painter) override;

 private:
  void LowerChildren();
  void EndPress();

  struct LoweredChild {
    Ref<SceneObject> child;
    Vec2 normalPosition, loweredPosition;
  };
  std::vector<LoweredChild> m_loweredChildren;  // children that are lowered while the control is pressed
  bool m_isPressed = false;
  COMPONENT(Control, Image, interactable, pressedSprite, disabledSprite, onPress, onRelease)
};

}  // namespace Engine
