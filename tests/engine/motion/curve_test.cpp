#include "engine/motion/curve.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace Engine {

TEST(Curve, PassesThroughItsKeysAndIsConstantOutside) {
  const Curve curve = Curve::FromText("0.2 3, 0.5 -1, 1 2");
  EXPECT_EQ(curve(-5), 3);
  EXPECT_EQ(curve(0.2f), 3);
  EXPECT_FLOAT_EQ(curve(0.5f), -1);
  EXPECT_EQ(curve(1), 2);
  EXPECT_EQ(curve(9), 2);
  EXPECT_EQ(Curve()(0.5f), 0);
}

TEST(Curve, IsSmoothAndStaysBetweenItsKeys) {
  const Curve curve{{0, 0}, {0.1f, 0.9f}, {0.5f, 1}, {1, 0}};
  float before = 0, maxSpeedChange = 0, speedBefore = 0;
  for (int i = 1; i <= 1000; ++i) {
    const float value = curve(static_cast<float>(i) / 1000);
    const float speed = value - before;
    EXPECT_GE(value, 0);
    EXPECT_LE(value, 1);
    maxSpeedChange = std::max(maxSpeedChange, std::abs(speed - speedBefore));
    before = value;
    speedBefore = speed;
  }
  // No kink: with straight lines, the speed would jump by 0.009 at the second key.
  EXPECT_LT(maxSpeedChange, 0.001f);
}

TEST(Curve, CanBeLinear) {
  const Curve curve = Curve::FromText("straight 0 0, 1 8");
  EXPECT_FLOAT_EQ(curve(0.25f), 2);
  EXPECT_LT(Curve::FromText("0 0, 1 8")(0.25f), 2);
}

TEST(Curve, RejectsInvalidText) {
  for (const char* text : {"", "0", "0 1 2", "0 a", "0 1, 0 2", "1 0, 0 1"})
    EXPECT_THROW(Curve::FromText(text), std::runtime_error) << text;
}

}  // namespace Engine
