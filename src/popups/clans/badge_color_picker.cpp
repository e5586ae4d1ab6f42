/*
 * Keeps one colour in two forms, `m_colour` for display and saving and `m_hsv` for the hue slider
 * and the square. Each input updates its own form, derives the other, redraws through Show and
 * raises ColourChanged. Populate sets a colour without raising the event, so its caller must
 * refresh whatever depends on it.
 */
#include "popups/clans/badge_color_picker.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/draw/camera.h"

namespace Viza {

REGISTER_COMPONENT(BadgeColorPicker);

static constexpr std::array kChannels{&Colour::r, &Colour::g, &Colour::b};

// ---- Colour conversion

HSV HSV::Of(Colour colour) {
  const auto [r, g, b, a] = colour;
  const float largest = std::max({r, g, b}), range = largest - std::min({r, g, b});
  HSV hsv{0, largest > 0 ? range / largest : 0, largest};
  if (range <= 0) return hsv;  // a grey has no hue
  // Measures the hue in sixths of the circle from the largest channel. Red 1, green 0, blue 0.5
  // gives -0.5, which wraps to 5.5 below, or 330 degrees.
  const float hueSixths = largest == r   ? (g - b) / range
                          : largest == g ? 2 + (b - r) / range
                                         : 4 + (r - g) / range;
  hsv.H = 60 * (hueSixths < 0 ? hueSixths + 6 : hueSixths);
  return hsv;
}

Colour HSV::ToColour() const {
  // Each channel follows the same curve, shifted along the hue circle. For pure green, H is 120:
  // red has k = 1 and becomes 0, green has k = 5 and stays 1, blue has k = 3 and becomes 0.
  const auto channel = [this](float offsetSixths) {
    const float k = std::fmod(offsetSixths + H / 60, 6.0f);
    return V * (1 - S * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f));
  };
  return {channel(5), channel(3), channel(1), 1};
}

/// Rounds the colour to 8 bits per channel, the precision of saved badges.
static Colour RoundToBytes(Colour colour) {
  // For example, 0.5 becomes 128 / 255. Alpha is not in the list and stays as it is.
  for (const auto channel : kChannels) colour.*channel = std::round(colour.*channel * 255) / 255;
  return colour;
}

// ---- Input

void BadgeColorPicker::OnCreated() {
  hueSlider->onChanged.Add(this, [this](float degrees) { ChooseHSV({degrees, m_hsv.S, m_hsv.V}); });
  for (const Ref<Slider>& slider : channelSliders)
    slider->onChanged.Add(this, [this](float) { ApplyChannelSliders(); });
}

void BadgeColorPicker::ChooseShade(const PointerEvent& event) {
  const SceneObject& square = shadeSquare->Object();
  const Box box = square.LocalBox();
  const Vec2 touchPosition = Camera::Main().ScreenToObject(event.position, square);
  // A drag may leave the square; the clamp then holds the shade at its edge.
  const auto toFraction = [](float distance, float length) {
    return std::clamp(distance / length, 0.0f, 1.0f);
  };
  ChooseHSV({m_hsv.H, toFraction(touchPosition.x - box.x, box.width),
             toFraction(touchPosition.y - box.y, box.height)});
}

void BadgeColorPicker::ChooseHSV(HSV hsv) {
  // Keeps the chosen values instead of deriving them from the rounded colour. A grey would
  // otherwise lose its hue, and the slider would jump to 0 during a drag.
  m_hsv = hsv;
  m_colour = RoundToBytes(hsv.ToColour());
  Show();
  RaiseColourChanged();
}

void BadgeColorPicker::ApplyChannelSliders() {
  for (std::size_t i = 0; i < kChannels.size(); ++i)
    m_colour.*kChannels[i] = channelSliders[i]->Value() / 255;
  m_hsv = HSV::Of(m_colour);
  Show();
  RaiseColourChanged();
}

void BadgeColorPicker::Cancel() {
  Populate(m_originalColour);
  RaiseColourChanged();
}

// ---- Display

void BadgeColorPicker::Populate(Colour colour) {
  m_colour = m_originalColour = RoundToBytes(colour);
  m_hsv = HSV::Of(m_colour);
  Show();
}

void BadgeColorPicker::Show() {
  colorComponent->colour = m_colour;
  originalColor->colour = m_originalColour;
  // Must be silent: the slider's handler calls ChooseHSV, which would come back here.
  hueSlider->SetSilently(m_hsv.H);
  // Saturation and brightness default to 1, so the square gets the pure hue.
  shadeSquare->colour = HSV{m_hsv.H}.ToColour();
  Rect& chosen = shadeMarker->GetOrAddRect();
  chosen.anchorMin = chosen.anchorMax = {m_hsv.S, m_hsv.V};
  for (std::size_t i = 0; i < kChannels.size(); ++i) {
    channelSliders[i]->SetSilently(m_colour.*kChannels[i] * 255);
    // The ends show what the slider would lead to: the current colour with this one channel at 0
    // or at 1.
    sliderStartImages[i]->colour = sliderEndImages[i]->colour = m_colour;
    sliderStartImages[i]->colour.*kChannels[i] = 0;
    sliderEndImages[i]->colour.*kChannels[i] = 1;
  }
}

}  // namespace Viza
