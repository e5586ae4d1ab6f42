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

/// Lets the player choose any colour: by a hue slider and a square with the hue's shades, or by sliders for
/// red, green and blue.
class BadgeColorPicker : public Component, public ITouchDown, public IDraggable {
 public:
  Event<> ColourChanged;  // raised when the player changes the colour

  Colour ModifiedColor() const { return m_colour; }
  void Populate(Colour colour);
  /// Restores the original colour.
  void Cancel();

  void OnCreated() override;
  void OnTouchDown(PointerEvent& event) override { ChooseShade(event); }
  void OnDragPossible(PointerEvent& event) override { event.usesDragThreshold = false; }
  void OnDragMove(PointerEvent& event) override { ChooseShade(event); }

 private:
  void ChooseShade(const PointerEvent& event);
  void ChooseHSV(HSV hsv);
  void ApplyChannelSliders();
  void RaiseColourChanged() { ColourChanged.Raise(); }
  void Show();

  Ref<Image> colorComponent, originalColor;  // the current and the original colour
  Ref<Image> shadeSquare;                    // more saturated to the right, brighter upwards
  Ref<SceneObject> shadeMarker;
  Ref<Slider> hueSlider;
  std::vector<Ref<Slider>> channelSliders;                     // red, green and blue
  std::vector<Ref<Image>> sliderStartImages, sliderEndImages;  // the colours at both ends of each slider
  Colour m_colour, m_originalColour;
  HSV m_hsv;
  COMPONENT(BadgeColorPicker, Component, colorComponent, originalColor, shadeSquare, shadeMarker, hueSlider,
            channelSliders, sliderStartImages, sliderEndImages, Cancel)
};

}  // namespace Viza
