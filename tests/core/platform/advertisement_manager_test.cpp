/*
 * Plays rewarded videos through an AdvertisementManager whose user interface is the test fixture
 * itself, so that spinners, muting, toasts and alerts end up in plain members. Messages and
 * outcome callbacks are appended to the same string, so a test can check their order as well as
 * their content. The tests steer the simulated video service by its response, readiness and error,
 * then advance time frame by frame and read the trace.
 */
#include "core/platform/advertisement_manager.h"

#include "fixtures/one_world.h"
#include "online/platform/analytics.h"

namespace Viza {
namespace {

struct Host : Component {};

class Advertisements : public OneWorld, public IAdvertisementUI {
 protected:
  void ShowSpinner() override { ++spinners; }
  void CloseSpinner() override { --spinners; }
  void SetMusicMuted(bool muted) override { isMuted = muted; }
  void ShowToast(std::string_view text) override { (trace += text) += "; "; }
  // Keeps just the first five characters, which hold an error code such as "[520]", so the tests
  // don't depend on the wording of the alert.
  void ShowAlert(std::string_view, std::string_view text) override { (trace += text.substr(0, 5)) += "; "; }

  void Show(std::string name = "") {
    // Each callback gets its own copy of the name, because it may run many frames after Show has
    // returned.
    const auto note = [this, name](const char* what) {
      return [this, name, what] { trace += name + what + "; "; };
    };
    ads.ShowAdvertise("GachaKey", {note("success"), note("fail"), note("closed"), note("not shown")});
  }
  /// Returns the messages and callbacks recorded in `trace`, and clears it.
  std::string TakeTrace() { return std::exchange(trace, {}); }

  int spinners = 0;
  bool isMuted = false;
  std::string trace;
  Ref<Host> host = &NewObject("application").Add<Host>();
  TrackingManager tracking;
  // Members are initialised in the order of their declaration, so host and tracking must stay
  // above this line.
  AdvertisementManager ads{host.Get(), tracking, *this};
  RewardedVideo& service = RewardedVideo::Instance();
};

TEST_F(Advertisements, AVideoGivesItsReward) {
  Show();
  EXPECT_EQ(spinners, 1);
  EXPECT_TRUE(isMuted);
  RunFrames(25);
  EXPECT_EQ(TakeTrace(), "success; closed; ");
  EXPECT_EQ(spinners, 0);
  EXPECT_FALSE(isMuted);
}

TEST_F(Advertisements, GrantRewardsByEventOrWatchingTime) {
  struct Case {
    const char* name;
    float seconds;
    bool hasRewardEvent;
    const char* expected;
    std::vector<std::string> events;
  };
  // The cases enclose two time limits: the time-out event is sent at 20 seconds but not at 5, and
  // a reward without the service's event is given at 35 seconds but not at 20.
  const Case cases[] = {
      {"rewarded late", 31, true, "success; closed; ", {"AdvertisementManager_Timeout"}},
      {"closed early", 5, false, "closed; ", {}},
      {"closed late", 20, false, "closed; ", {"AdvertisementManager_Timeout"}},
      {"closed after the whole time",
       35,
       false,
       "success; closed; ",
       {"AdvertisementManager_Timeout", "AdvertisementManager_Timeout_Rewarded"}},
  };
  std::vector<std::string> events;
  AnalyticsService::Instance().onSent = [&](std::string_view name, const auto&) {
    events.emplace_back(name);
  };
  service.calls.SetResponse(SimulatedResponse::Wait);  // the test raises the service's events itself
  for (const Case& one : cases) {
    Show();
    RunFrames(2);
    // Drops what was sent while the video was requested, so that the comparison covers the events
    // from its opening on.
    events.clear();
    service.opened.Raise("");
    if (one.hasRewardEvent) service.rewarded.Raise("GachaKey", "");
    // A single long frame stands for the whole watching time.
    world.RunFrame(one.seconds);
    // Even a reward that has already been granted is not reported before the video closes.
    EXPECT_EQ(TakeTrace(), "") << one.name;
    service.closed.Raise("");
    RunFrames();
    EXPECT_EQ(TakeTrace(), one.expected) << one.name;
    EXPECT_EQ(events, one.events) << one.name;
  }
}

TEST_F(Advertisements, FailuresAreExplained) {
  service.calls.SetResponse(SimulatedResponse::Fail);
  Show();
  RunFrames(5);
  EXPECT_EQ(TakeTrace(), "Failed. 520; fail; [520]; ");
  service.simulatedError = {509, ""};
  Show();
  RunFrames(5);
  EXPECT_TRUE(TakeTrace().starts_with("Failed. 509; fail; "))
      << "this failure should show a toast message instead of an alert";
  // The failures with the codes 520 and 509 have not used up any forgiveness: code 6 is still
  // answered with a success twice.
  service.simulatedError = {6, "SlowAds: time-out"};
  for (const char* expected : {"Failed. 6; success; ", "Failed. 6; success; ", "Failed. 6; fail; [6] "}) {
    Show();
    RunFrames(5);
    EXPECT_TRUE(TakeTrace().starts_with(expected))
        << "the first two failures should be forgiven, but not the third";
  }
  EXPECT_EQ(spinners, 0);
}

TEST_F(Advertisements, ReportVideosThatWereNotShown) {
  service.isReady = false;
  Show();
  RunFrames(2);
  EXPECT_TRUE(TakeTrace().ends_with("; not shown; "));
  service.isReady = true;
  service.calls.SetResponse(SimulatedResponse::Wait);
  Show("first ");
  RunFrames(2);
  // A new request replaces the waiting one, which is then reported as not shown. The spinner count
  // stays at 1 instead of rising to 2.
  Show("second ");
  EXPECT_EQ(spinners, 1);
  RunFrames(2);
  EXPECT_EQ(TakeTrace(), "first not shown; ");
  // Switching off the host's object ends the waiting second request and also makes the third one
  // fail.
  host->Object().SetActive(false);
  Show("third ");
  RunFrames(2);
  EXPECT_EQ(TakeTrace(), "second not shown; third not shown; ");
  EXPECT_EQ(spinners, 0);
}

TEST_F(Advertisements, SucceedWithoutAnAdvertisementService) {
  service.isSupported = false;
  Show();
  // The success comes after a delay: nothing is reported after 20 frames, but it is there after
  // 30.
  RunFrames(20);
  EXPECT_EQ(TakeTrace(), "");
  RunFrames(10);
  EXPECT_EQ(TakeTrace(), "success; ");
}

}  // namespace
}  // namespace Viza
