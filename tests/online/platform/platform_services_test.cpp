#include "fixtures/one_world.h"
#include "fixtures/temporary_folder.h"
#include "online/accounts/account_client.h"
#include "online/accounts/provider_proof.h"
#include "online/platform/analytics.h"
#include "online/platform/crash_reports.h"
#include "online/platform/provider_keys.h"
#include "online/platform/push_service.h"
#include "online/platform/review_service.h"
#include "online/platform/rewarded_video.h"
#include "online/platform/social_sign_in.h"
#include "online/platform/support_desk.h"

namespace Viza {
namespace {

class PlatformServices : public OneWorld {
 protected:
  template <class... Args>
  void Trace(Event<Args...>& event, const char* name) {
    event.Add(&NewObject(name),
              std::function<void(Args...)>([this, name](Args...) { (trace += name) += ' '; }));
  }
  std::string trace;
};

TEST_F(PlatformServices, EndEachCallOnceOnALaterFrame) {
  PlatformCalls calls;
  const auto count = [this](bool succeeded) { trace += succeeded ? "yes " : "no "; };
  const PlatformCall first = calls.Begin(count);
  EXPECT_TRUE(first.IsRunning()) << "the call must not end before Begin returns";
  RunFrames();
  EXPECT_TRUE(first.HasSucceeded());
  calls.SetResponse(SimulatedResponse::Fail);
  calls.Begin(count);
  calls.SetResponse(SimulatedResponse::Wait);
  const PlatformCall waiting = calls.Begin(count);
  RunFrames(3);
  EXPECT_EQ(trace, "yes no ");
  EXPECT_TRUE(waiting.IsRunning());
  calls.SetResponse(SimulatedResponse::Succeed);
  RunFrames(2);
  EXPECT_EQ(trace, "yes no yes ");
}

TEST_F(PlatformServices, AVideoRaisesItsEventsInOrder) {
  RewardedVideo& videos = RewardedVideo::Instance();
  Trace(videos.opened, "opened");
  Trace(videos.rewarded, "rewarded");
  Trace(videos.closed, "closed");
  Trace(videos.showFailed, "failed");
  videos.Show("QuestRefresh");
  EXPECT_EQ(trace, "");
  RunFrames(25);  // half a second
  EXPECT_EQ(trace, "opened rewarded closed ");
  videos.calls.SetResponse(SimulatedResponse::Fail);
  videos.Show("QuestRefresh");
  RunFrames(25);
  EXPECT_EQ(trace, "opened rewarded closed failed ");
}

TEST_F(PlatformServices, PushServiceProvidesATokenAndMessages) {
  PushService& push = PushService::Instance();
  Trace(push.tokenReceived, "token");
  Trace(push.messageReceived, "message");
  push.RegisterDevice(
      [this](bool available, const std::string&) { trace += available ? "available " : "missing "; });
  push.OnMessageArrived({{"Inbox", ""}});
  EXPECT_EQ(trace, "");
  RunFrames();
  EXPECT_EQ(trace, "available token message ");
  std::string token;
  push.RequestToken([&](const std::string& answer) { token = answer; });
  RunFrames();
  EXPECT_NE(token, "");
}

/// The key that signs the challenge is stored, so the player has the same id after signing in again.
TEST_F(PlatformServices, AProviderSignsTheServersChallenge) {
  SocialSignIn& google = SocialSignIn::Of(SocialProvider::Google);
  const auto signIn = [&] {
    google.SignIn([this](AccountErrorCode error) { (trace += NameOf(error)) += ' '; });
    RunFrames(2);
  };
  signIn();
  google.Initialize({});
  RunFrames();
  signIn();
  AccountClient::Instance().SetTransport([](const ServiceRequest&, const auto& done) {
    done({200, R"({"errorCode":0,"data":{"Text":"sign this","ExpiresAt":1700003600}})"});
  });
  signIn();
  EXPECT_EQ(trace, "ProviderNotAvailable ConnectionError None ");
  const ProviderProof proof = ProviderProof::FromText(google.Token()->text);
  EXPECT_EQ(proof.challenge, "sign this");
  EXPECT_FALSE(SocialSignIn::Of(SocialProvider::Facebook).IsSignedIn());
  google.SignOut();
  EXPECT_FALSE(google.IsSignedIn());
  signIn();
  EXPECT_EQ(ProviderProof::FromText(google.Token()->text).GetVerifiedId("google"),
            proof.GetVerifiedId("google"));
}

TEST(ProviderKeys, AreReplacedIfTheFileIsDamaged) {
  const TemporaryFolder folder;
  World world({.dataFolder = folder.path});
  const World::Scope scope(world);
  int errors = 0;
  SetLogSink([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
  EXPECT_EQ(FindPrivateKey("google"), std::nullopt);
  const auto key = EnsurePrivateKey("google");
  EXPECT_EQ(FindPrivateKey("google"), key);
  const std::string good = folder.Read("sign-ins.json");
  for (const std::string& damaged :
       {good.substr(0, good.size() - 9), std::string(R"({"google":"no key"})"), std::string()}) {
    folder.Write("sign-ins.json", damaged);
    EXPECT_NE(EnsurePrivateKey("google"), key);
  }
  EXPECT_EQ(errors, 3);
  EXPECT_EQ(folder.Read("sign-ins.json.damaged-2"), R"({"google":"no key"})");
  folder.Write("sign-ins.json", good);
  EXPECT_EQ(EnsurePrivateKey("google"), key);
}

TEST_F(PlatformServices, SupportShowsPagesInTheChosenLanguage) {
  SupportDesk& desk = SupportDesk::Instance();
  desk.opened.Add(&NewObject("reader"), std::function<void(const SupportDesk::Page&)>([&](const auto& page) {
    trace += page.language + page.id + *page.player.Find("Tier");
  }));
  Trace(desk.unreadCountReceived, " counted");
  desk.language = "ko";
  desk.Open(SupportDesk::Kind::Article, "15", {{"Tier", "7"}});
  desk.RequestUnreadCount();
  RunFrames();
  EXPECT_EQ(trace, "ko157 counted ");
}

TEST(PlatformLog, RecordsEventsInsteadOfSendingThem) {
  const TemporaryFolder folder;
  {
    World world({.dataFolder = folder.path, .virtualUtc = 7});
    const World::Scope scope(world);
    AnalyticsService::Instance().Log("won", {{"Coins", 5}, {"Coins", "6"}, {"rate", 0.5}});
    SocialEvents::Instance().Log("dropped", {});
    SocialEvents::Instance().Start([] { SocialEvents::Instance().LogActivation(); });
    world.RunFrame(0.02f);
    CrashReports::SetCustomKey("step", "2");
    CrashReports::Log("boom\n");
    CrashReports::RecordException("out of luck");
  }
  EXPECT_EQ(
      folder.Read("kits.log"),
      R"({"time":7,"kit":"analytics","event":"won","parameters":[["Coins",5],["Coins","6"],["rate",0.5]]}
{"time":7,"kit":"social","event":"activated","parameters":{}}
{"time":7,"kit":"crash reports","key":"step","value":"2"}
{"time":7,"kit":"crash reports","message":"boom\n"}
{"time":7,"kit":"crash reports","exception":"out of luck"}
)");
}

}  // namespace
}  // namespace Viza
