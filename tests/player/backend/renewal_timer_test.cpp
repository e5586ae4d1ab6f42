#include "player/backend/renewal_timer.h"

#include "fixtures/one_world.h"

namespace Viza {
namespace {

using RenewalTimerTest = OneWorld;

TEST_F(RenewalTimerTest, AreRequestedAtGrowingIntervals) {
  RenewalTimer timer;
  const int due = TimeHelper::NowTimestamp();
  EXPECT_FALSE(timer.TryTick(due + 100));
  std::vector<int> seconds;
  for (int frame = 0; frame < 50 * 14; ++frame) {
    if (timer.TryTick(due)) seconds.push_back((frame + 25) / 50);
    RunFrames();
  }
  EXPECT_EQ(seconds, (std::vector{0, 1, 3, 7}));
  EXPECT_TRUE(timer.TryTick(due + 1))
      << "the deals were renewed, so the next renewal should be requested at once";
}

/// Returns how many requests are sent within five minutes if each of them ends with this HTTP status. Status
/// 0 means that the server can't be reached.
static int CountRequestsWithStatus(int status) {
  AccountClient::Instance().SetTransport(
      [=](const ServiceRequest&, const auto& done) { done({status, "{}"}); });
  RenewalTimer timer;
  const int due = TimeHelper::NowTimestamp();
  int requestCount = 0;
  for (int frame = 0; frame < 50 * 300; ++frame) {
    if (timer.TryTick(due)) {
      ++requestCount;
      AccountClient::Instance().Send(LoginWithCustomID{});
    }
    World::Current().RunFrame(0.02f);
  }
  return requestCount;
}

TEST_F(RenewalTimerTest, AreRetriedMoreOftenWithoutAConnection) {
  EXPECT_NEAR(CountRequestsWithStatus(0), 60, 5);
  EXPECT_LT(CountRequestsWithStatus(kStatusCannotSave), 12)
      << "the server replies but can't save, so the game should ask less often";
}

}  // namespace
}  // namespace Viza
