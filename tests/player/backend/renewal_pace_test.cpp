#include "player/backend/renewal_pace.h"

#include "worlds/one_world.h"

namespace Viza {
namespace {

using Renewals = OneWorld;

TEST_F(Renewals, AreAskedForLessAndLessOftenUntilTheyCome) {
  RenewalPace pace;
  const int due = TimeHelper::NowTimestamp();
  EXPECT_FALSE(pace.IsTimeToAsk(due + 100));
  std::vector<int> seconds;
  for (int frame = 0; frame < 50 * 14; ++frame) {
    if (pace.IsTimeToAsk(due)) seconds.push_back((frame + 25) / 50);
    Frames();
  }
  EXPECT_EQ(seconds, (std::vector{0, 1, 3, 7}));
  EXPECT_TRUE(pace.IsTimeToAsk(due + 1)) << "they have come, and end soon";
}

}  // namespace
}  // namespace Viza
