#include <algorithm>
#include <cmath>

#include "engine/draw/camera.h"
#include "engine/draw/painter.h"
#include "engine/ui/button.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"

namespace Engine {

REGISTER_COMPONENT(Control);
REGISTER_COMPONENT(Button);
REGISTER_COMPONENT(Toggle);
REGISTER_COMPONENT(Slider);

void Toggle::Set(bool newState) {
  if (on == newState) return;
  on = newState;
  onChanged.Raise(on);
}

void Toggle::Draw(Painter& painter) {
  const Sprite off = sprite;
  if (on && onSprite) sprite = onSprite;
  Control::Draw(painter);
  sprite = off;
}

float Slider::ClampToRange(float wanted) const {
  if (!(wanted > minimum)) return minimum;  // also for NaN
  wanted = std::min(wanted, std::max(minimum, maximum));
  return wholeNumbers ? std::round(wanted) : wanted;
}

void Slider::SetValue(float newValue) {
  const float before = Value();
  value = ClampToRange(newValue);
  if (value != before) onChanged.Raise(value);
}

void Slider::SetValueFromPointer(const PointerEvent& event) {
  const Box box = Object().LocalBox();
  const float distance = box.width - KnobWidth();
  if (!IsPressed() || distance <= 0) return;
  const float at = Camera::Main().ScreenToObject(event.position, Object()).x - box.x - KnobWidth() / 2;
  SetValue(minimum + (maximum - minimum) * std::clamp(at / distance, 0.0f, 1.0f));
}

void Slider::OnTouchDown(PointerEvent& event) {
  Control::OnTouchDown(event);
  SetValueFromPointer(event);
}
void Slider::OnDragMove(PointerEvent& event) { SetValueFromPointer(event); }

void Slider::Draw(Painter& painter) {
  const Box box = Object().LocalBox();
  const Colour tint = IsInteractable() || !knobSprite ? colour : colour * Colour{0.55f, 0.55f, 0.6f, 1};
  const float range = maximum - minimum, fraction = range > 0 ? (Value() - minimum) / range : 0;
  const float height = sprite ? sprite.Size().y : box.height, middle = box.y + box.height / 2;
  const float knobWidth = KnobWidth(), centre = knobWidth / 2 + (box.width - knobWidth) * fraction;
  // The track is shorter than the slider, so that the knob hides its end at the minimum and maximum.
  const float margin = 0.15f * knobWidth;
  const Box track{box.x + margin, middle - height / 2, box.width - 2 * margin, height};
  painter.DrawSliced(sprite, track, tint);

  const float thickness = height - 2 * inset, full = track.width - 2 * inset;
  const float length = knobWidth > 0 ? centre - margin - inset : full * fraction;
  if (fraction > 0 && fillSprite)  // the fill is at least as long as its round ends
    painter.DrawSliced(fillSprite, {track.x + inset, track.y + inset, std::max(length, thickness), thickness},
                       tint);
  if (knobWidth > 0) {
    const Vec2 size = knobSprite.Size();
    painter.DrawPicture(knobSprite, {box.x + centre - knobWidth / 2, middle - size.y / 2, size.x, size.y},
                        tint);
  }
}

}  // namespace Engine
