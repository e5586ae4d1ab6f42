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

TEST_F(Renewals, ComeSoonAfterTheLine) {
  AccountClient::Instance().SetTransport([](const ServiceRequest&, const auto& done) { done({}); });
  RenewalPace pace;
  const int due = TimeHelper::NowTimestamp();
  int questions = 0;
  for (int frame = 0; frame < 50 * 300; ++frame) {
    if (pace.IsTimeToAsk(due)) {
      ++questions;
      AccountClient::Instance().Send(LoginWithCustomID{});
    }
    Frames();
  }
  EXPECT_NEAR(questions, 60, 5);
}

}  // namespace
}  // namespace Viza
