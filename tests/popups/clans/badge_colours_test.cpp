/*
 * Converts colours to HSV and back, comparing each step with known values. Hue is in degrees, and
 * the other parts range from 0 to 1.
 */
#include <gtest/gtest.h>

#include "popups/clans/badge_color_picker.h"

namespace Viza {
namespace {

TEST(BadgeColours, ConvertBetweenRgbAndHsv) {
  struct Case {
    Colour colour;
    float h, s, v;
  };
  // For {1, 0, 0.5} the hue is 60 * (0 - 0.5) / 1 = -30, which wraps to 330. Grey and black have
  // no hue and get 0.
  for (const auto& [colour, h, s, v] : {
           Case{{1, 0, 0}, 0, 1, 1},
           {{1, 1, 0}, 60, 1, 1},
           {{0, 0.5f, 0.25f}, 150, 1, 0.5f},
           {{0.5f, 0.5f, 1}, 240, 0.5f, 1},
           {{1, 0, 0.5f}, 330, 1, 1},
           {{0.5f, 0.5f, 0.5f}, 0, 0, 0.5f},
           {{0, 0, 0}, 0, 0, 0},
       }) {
    const HSV hsv = HSV::Of(colour);
    EXPECT_FLOAT_EQ(hsv.H, h);
    EXPECT_FLOAT_EQ(hsv.S, s);
    EXPECT_FLOAT_EQ(hsv.V, v);
    const Colour back = hsv.ToColour();
    for (const auto part : {&Colour::r, &Colour::g, &Colour::b}) EXPECT_NEAR(back.*part, colour.*part, 1e-5f);
  }
  EXPECT_EQ((HSV{360, 1, 1}.ToColour()), (HSV{0, 1, 1}.ToColour()));
}

}  // namespace
}  // namespace Viza
