#pragma once
#include "engine/draw/image.h"
#include "engine/ui/slider.h"

namespace Viza {

/// A colour by its hue in degrees, and its saturation and brightness from 0 to 1.
struct HSV {
  float H = 0, S = 1, V = 1;
  static HSV Of(Colour colour);
  Colour ToColour() const;
};

/// Chooses any colour: by its hue and a square with the hue's shades, or by red, green and blue.
class BadgeColorPicker : public Component, public ITouchDown, public IDraggable {
 public:
  Event<> ChangedColor;  // by the player

  Colour ModifiedColor() const { return m_colour; }
  void Populate(Colour colour);
  /// The colour as it was before.
  void Cancel();

  void OnCreated() override;
  void OnTouchDown(PointerEvent& event) override { ChooseShade(event); }
  void OnDragPossible(PointerEvent& event) override { event.usesDragThreshold = false; }
  void OnDragMove(PointerEvent& event) override { ChooseShade(event); }

 private:
  void ChooseShade(const PointerEvent& event);
  void ChooseHSV(HSV hsv);
  void ChooseParts();
  void Done() { ChangedColor.Raise(); }
  void Show();

  Ref<Image> colorComponent, originalColor;  // the choice, and what it was before
  Ref<Image> shades;                         // more saturated to the right, brighter upwards
  Ref<SceneObject> chosenShade;
  Ref<Slider> hue;
  std::vector<Ref<Slider>> parts;       // red, green and blue
  std::vector<Ref<Image>> least, most;  // the colours at both ends of these sliders
  Colour m_colour, m_originalColor;
  HSV m_hsv;
  COMPONENT(BadgeColorPicker, Component, colorComponent, originalColor, shades, chosenShade, hue, parts,
            least, most, Cancel)
};

}  // namespace Viza
