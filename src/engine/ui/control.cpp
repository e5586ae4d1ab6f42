#include "engine/ui/control.h"

#include "engine/draw/canvas_group.h"

namespace Engine {

// how far the children of a pressed control move down, to follow its pressed picture
static constexpr float kPressedOffset = 6;

bool Control::IsInteractable() const { return interactable && CanvasGroup::IsInteractable(Object()); }

void Control::OnTouchDown(PointerEvent&) {
  if (!IsInteractable()) return;
  m_isPressed = true;
  if (pressedSprite) LowerChildren();
  onPress.Raise();
}

void Control::OnTouchUp(PointerEvent&) {
  if (!m_isPressed) return;
  EndPress();
  onRelease.Raise();
}

void Control::OnDisabled() {
  EndPress();
  if (Selection::Current() == &Object()) Selection::Set(nullptr);
}

void Control::LowerChildren() {
  for (SceneObject* part : Object().Children()) {
    if (!part->HasRect()) continue;
    Vec2& position = part->GetOrAddRect().position;
    const Vec2 before = position;
    position.y -= kPressedOffset;
    m_loweredChildren.push_back({part, before, position});
  }
}

void Control::EndPress() {
  m_isPressed = false;
  for (const LoweredChild& lowered : m_loweredChildren)
    // Parts that other code has moved meanwhile keep their position.
    if (lowered.child && lowered.child->GetOrAddRect().position == lowered.loweredPosition)
      lowered.child->GetOrAddRect().position = lowered.normalPosition;
  m_loweredChildren.clear();
}

void Control::Draw(Painter& painter) {
  const Sprite normal = sprite;
  const Colour bright = colour;
  if (!IsInteractable()) {
    if (disabledSprite) {
      sprite = disabledSprite;
    } else {
      colour = colour * Colour{0.55f, 0.55f, 0.6f, 1};
    }
  } else if (m_isPressed) {
    if (pressedSprite) {
      sprite = pressedSprite;
    } else {
      colour = colour * Colour{0.85f, 0.85f, 0.85f, 1};
    }
  }
  Image::Draw(painter);
  sprite = normal;
  colour = bright;
}

}  // namespace Engine
