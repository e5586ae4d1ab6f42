#pragma once
#include "engine/ui/control.h"

namespace Engine {

/// A value on a track, moved with a finger. Without a knob and with takesTouches off, it is a progress bar.
class Slider : public Control, public IDraggable {
 public:
  float minimum = 0, maximum = 1;
  bool wholeNumbers = false;
  Sprite fillSprite, knobSprite;  // `sprite` is the track
  float inset = 6;                // distance between the fill and the edge of the track
  Event<float> onChanged;

  float Value() const { return ClampToRange(value); }
  /// Raises `onChanged` if the value changes.
  void SetValue(float newValue);
  void SetSilently(float newValue) { value = ClampToRange(newValue); }

  void OnTouchDown(PointerEvent& event) override;
  void OnDragPossible(PointerEvent& event) override { event.usesDragThreshold = false; }
  void OnDragMove(PointerEvent& event) override;
  void Draw(Painter& painter) override;

 private:
  float ClampToRange(float wanted) const;
  void SetValueFromPointer(const PointerEvent& event);
  float KnobWidth() const { return knobSprite ? knobSprite.Size().x : 0; }

  float value = 0;  // without m_, because templates use this name
  COMPONENT(Slider, Control, minimum, maximum, wholeNumbers, fillSprite, knobSprite, inset, onChanged, value)
};

}  // namespace Engine
