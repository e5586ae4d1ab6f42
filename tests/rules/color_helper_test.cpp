#include "rules/color_helper.h"

#include <gtest/gtest.h>

namespace Viza {

TEST(ColorHelper, ReadsAndWritesColourCodes) {
  EXPECT_EQ(ColorHelper::FromColorCode("#FF0000"), (Colour{1, 0, 0, 1}));
  EXPECT_EQ(ColorHelper::FromColorCode("red?"), kWhite);
  EXPECT_EQ(ColorHelper::ToHexCode({1, 0.5f, 0, 0.3f}), "#FF7F00");
  EXPECT_EQ(ColorHelper::ToHexCode(kWhite), "#FFFFFF");
  EXPECT_EQ(ColorHelper::ToHexCode(ColorHelper::GetRarityColor(Rarity::Epic)), "#E9A7EA");
}

}  // namespace Viza
