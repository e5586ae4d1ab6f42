#include "popups/season/speech_bubble.h"

#include <gtest/gtest.h>

namespace Viza {
namespace {

TEST(SpeechBubbles, ShowTheGuaranteedTowersOfAChest) {
  const ChestViza common{.rarity = Rarity::Common, .amount = 30, .chance = 100},
      epic{.rarity = Rarity::Epic, .amount = 2, .chance = 100},
      legend{.rarity = Rarity::Legend, .amount = 1, .chance = 5};
  const struct {
    std::vector<ChestViza> towers;
    const char* count;
    Rarity must;
  } cases[] = {{{}, "", Rarity::None},
               {{common, epic}, "x32", Rarity::Epic},
               {{common, legend}, "x30 ~ 31", Rarity::Common},
               {{legend}, "x0 ~ 1", Rarity::None}};
  for (const auto& [towers, count, must] : cases) {
    EXPECT_EQ(SpeechBubble::GetTowerRangeCount(towers), count);
    const ChestViza* certain = SpeechBubble::GetMustTower(towers);
    EXPECT_EQ(certain ? certain->rarity : Rarity::None, must) << count;
  }
}

}  // namespace
}  // namespace Viza
