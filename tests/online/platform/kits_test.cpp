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

class Kits : public OneWorld {
 protected:
  template <class... Args>
  void Trace(Event<Args...>& event, const char* name) {
    event.Add(&NewObject(name),
              std::function<void(Args...)>([this, name](Args...) { (trace += name) += ' '; }));
  }
  std::string trace;
};

TEST_F(Kits, EndEachCallOnceOnALaterFrame) {
  KitCalls calls;
  const auto count = [this](bool succeeded) { trace += succeeded ? "yes " : "no "; };
  const KitCall first = calls.Begin(count);
  EXPECT_TRUE(first.StillGoing()) << "the call must not end before Begin returns";
  Frames();
  EXPECT_TRUE(first.HasSucceeded());
  calls.SetAnswer(KitAnswer::Fail);
  calls.Begin(count);
  calls.SetAnswer(KitAnswer::Wait);
  const KitCall waiting = calls.Begin(count);
  Frames(3);
  EXPECT_EQ(trace, "yes no ");
  EXPECT_TRUE(waiting.StillGoing());
  calls.SetAnswer(KitAnswer::Succeed);
  Frames(2);
  EXPECT_EQ(trace, "yes no yes ");
}

TEST_F(Kits, AVideoOpensRewardsAndCloses) {
  RewardedVideo& videos = RewardedVideo::Instance();
  Trace(videos.opened, "opened");
  Trace(videos.rewarded, "rewarded");
  Trace(videos.closed, "closed");
  Trace(videos.showFailed, "failed");
  videos.Show("QuestRefresh");
  EXPECT_EQ(trace, "");
  Frames(25);  // half a second
  EXPECT_EQ(trace, "opened rewarded closed ");
  videos.calls.SetAnswer(KitAnswer::Fail);
  videos.Show("QuestRefresh");
  Frames(25);
  EXPECT_EQ(trace, "opened rewarded closed failed ");
}

TEST_F(Kits, PushHasATokenAndPassesMessages) {
  PushService& push = PushService::Instance();
  Trace(push.tokenReceived, "token");
  Trace(push.messageReceived, "message");
  push.Check([this](bool available, const std::string&) { trace += available ? "available " : "missing "; });
  push.Receive({{"Inbox", ""}});
  EXPECT_EQ(trace, "");
  Frames();
  EXPECT_EQ(trace, "available token message ");
  std::string token;
  push.RequestToken([&](const std::string& answer) { token = answer; });
  Frames();
  EXPECT_NE(token, "");
}

/// The key that signs the challenge is stored, so the player has the same id after signing in again.
TEST_F(Kits, AProviderSignsTheServersChallenge) {
  SocialSignIn& google = SocialSignIn::Of(SocialProvider::Google);
  const auto signIn = [&] {
    google.SignIn([this](AccountErrorCode error) { (trace += NameOf(error)) += ' '; });
    Frames(2);
  };
  signIn();
  google.Initialize({});
  Frames();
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
  EXPECT_EQ(ProviderProof::FromText(google.Token()->text).IdAt("google"), proof.IdAt("google"));
}

TEST(ProviderKeys, AreReplacedIfTheFileIsDamaged) {
  const TemporaryFolder folder;
  World world({.dataFolder = folder.path});
  const World::Scope scope(world);
  int errors = 0;
  SetLogSink([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
  EXPECT_EQ(KnownKeyAt("google"), std::nullopt);
  const auto key = PrivateKeyAt("google");
  EXPECT_EQ(KnownKeyAt("google"), key);
  const std::string good = folder.Read("sign-ins.json");
  for (const std::string& damaged :
       {good.substr(0, good.size() - 9), std::string(R"({"google":"no key"})"), std::string()}) {
    folder.Write("sign-ins.json", damaged);
    EXPECT_NE(PrivateKeyAt("google"), key);
  }
  EXPECT_EQ(errors, 3);
  EXPECT_EQ(folder.Read("sign-ins.json.damaged-2"), R"({"google":"no key"})");
  folder.Write("sign-ins.json", good);
  EXPECT_EQ(PrivateKeyAt("google"), key);
}

TEST_F(Kits, SupportShowsPagesInTheChosenLanguage) {
  SupportDesk& desk = SupportDesk::Instance();
  desk.opened.Add(&NewObject("reader"), std::function<void(const SupportDesk::Page&)>([&](const auto& page) {
    trace += page.language + page.id + *page.player.Find("Tier");
  }));
  Trace(desk.unreadCounted, " counted");
  desk.language = "ko";
  desk.Open(SupportDesk::Kind::Article, "15", {{"Tier", "7"}});
  desk.RequestUnreadCount();
  Frames();
  EXPECT_EQ(trace, "ko157 counted ");
}

TEST(KitLog, RecordsEventsInsteadOfSendingThem) {
  const TemporaryFolder folder;
  {
    World world({.dataFolder = folder.path, .virtualUtc = 7});
    const World::Scope scope(world);
    AnalyticsService::Instance().Log("won", {{"Coins", 5}, {"Coins", "6"}, {"rate", 0.5}});
    SocialEvents::Instance().Log("dropped", {});
    SocialEvents::Instance().Start([] { SocialEvents::Instance().ActivateApplication(); });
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
