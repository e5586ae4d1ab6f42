#include "engine/ui/control.h"

#include "engine/draw/canvas_group.h"

namespace Engine {

// how far the children of a pressed control move down, to follow its pressed picture
static constexpr float kSink = 6;

bool Control::IsInteractable() const { return interactable && CanvasGroup::InteractableAt(Object()); }

void Control::OnTouchDown(PointerEvent&) {
  if (!IsInteractable()) return;
  m_isPressed = true;
  if (pressedSprite) Sink();
  onPress.Raise();
}

void Control::OnTouchUp(PointerEvent&) {
  if (!m_isPressed) return;
  Rise();
  onRelease.Raise();
}

void Control::OnDisabled() {
  Rise();
  if (Selection::Current() == &Object()) Selection::Set(nullptr);
}

void Control::Sink() {
  for (SceneObject* part : Object().Children()) {
    if (!part->HasRect()) continue;
    Vec2& position = part->GetRect().position;
    const Vec2 before = position;
    position.y -= kSink;
    m_sunk.push_back({part, before, position});
  }
}

void Control::Rise() {
  m_isPressed = false;
  for (const Sunk& sunk : m_sunk)
    // Parts that other code has moved meanwhile keep their position.
    if (sunk.part && sunk.part->GetRect().position == sunk.after) sunk.part->GetRect().position = sunk.before;
  m_sunk.clear();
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
