#include "rules/title_data.h"
#include "engine/json.h"
#include "fixtures/login_reply.h"
#include "fixtures/no_errors.h"
#include "fixtures/one_world.h"
#include "fixtures/temporary_folder.h"
#include "online/accounts/account_client.h"
#include "player/backend/play_fab_communicator.h"
#include "player/session/play_fab_auth_service.h"
#include "records/player_records.h"
#include "rules/towers/standard_tower.h"

namespace Viza {
namespace {

/// Several starts of the program on the same device. Each has its own world.
class TitleDataLoading : public ::testing::Test {
 protected:
  /// Starts the program, and returns whether it then has the server's current title data. Sets `known` to the
  /// hash code of the data that was loaded from the cache, or to 0.
  bool Start(const std::string& player, const std::string& reply) {
    World world({.dataFolder = folder.path, .virtualUtc = 1'700'000'000});
    const World::Scope scope(world);
    SetLogSink(MakeFailOnErrorSink());
    PlayFabAuthService::PlayFabId = player;
    AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& answer) {
      if (request.path.ends_with(LoginWithCustomID::kName)) return answer({200, MakeLoginReply()});
      if (reply.empty()) return answer({.status = 0});
      answer({200, R"({"errorCode":0,"data":{"FunctionResult":)" + reply + "}}"});
    });
    AccountClient::Instance().Send(LoginWithCustomID());
    for (int i = 0; i < 3; ++i) world.RunFrame(0.02f);
    std::optional<bool> hasLoaded;
    PlayFabCommunicator::LoadTitleData(
        [&](RequestResult result) { hasLoaded = result == RequestResult::Succeeded; });
    known = TitleData::instance().HashCode();
    while (!hasLoaded) world.RunFrame(0.02f);
    now = TitleData::instance().HashCode();
    target = PlayFabCommunicator::validation().targetVersion;
    damage = StandardTower::current->dmg;
    return *hasLoaded;
  }

  TemporaryFolder folder;
  int known = 0, now = 0, target = 0, damage = 0;
};

constexpr const char* kFullReply =
    R"({"success":true,"hashCode":5,"data":{"validation":"{\"targetVersion\":3}",)"
    R"("dev":"{\"stdDeck\":{\"values\":{\"coolTime\":2,\"dmg\":99}}}"}})";
constexpr const char* kUnchangedReply = R"({"success":true,"hashCode":5})";
constexpr const char* kReplyWithoutData = R"({"success":true,"hashCode":6})";

TEST_F(TitleDataLoading, CachesDataForTheLastPlayer) {
  EXPECT_TRUE(Start("ANN", kFullReply));
  EXPECT_EQ(now, 5);
  EXPECT_EQ(target, 3);
  EXPECT_EQ(damage, 99);
  EXPECT_EQ(folder.Read("cache").find("validation"), std::string::npos);

  EXPECT_TRUE(Start("ANN", kUnchangedReply));
  EXPECT_EQ(known, 5) << "the cached data should be used before the reply arrives";
  EXPECT_EQ(target, 3);

  EXPECT_FALSE(Start("ANN", kReplyWithoutData)) << "the reply announces new data but doesn't contain any";
  EXPECT_EQ(now, 5);
  EXPECT_FALSE(Start("ANN", ""));
  EXPECT_EQ(target, 3) << "the cached data should stay in use without a connection";

  EXPECT_TRUE(Start("BOB", kFullReply));
  EXPECT_EQ(known, 0) << "the cached data of another player must not be used";
  EXPECT_TRUE(Start("ANN", kFullReply));
  EXPECT_EQ(known, 0);
}

/// The title data can force a revision of the server functions for certain players. Calls must use the
/// revision for the current player, even if another player signed in before and the title data is the same.
TEST_F(TitleDataLoading, ForcesTheRevisionOfTheCurrentPlayer) {
  World world({.virtualUtc = 1'700'000'000});
  const World::Scope scope(world);
  std::string last;
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& answer) {
    last = request.body;
    answer({200, request.path.ends_with(LoginWithCustomID::kName)
                     ? MakeLoginReply()
                     : R"x({"errorCode":0,"data":{"FunctionResult":{"success":true,"hashCode":5,"data":{
                           "validation":"{\"forcedRevisions\":[{\"id\":\"BOB\",\"revision\":7}]}"}}}})x"});
  });
  AccountClient::Instance().Send(LoginWithCustomID());
  for (int i = 0; i < 3; ++i) world.RunFrame(0.02f);
  for (const auto& [player, revision] : {std::pair("ANN", "0"), std::pair("BOB", "7")}) {
    PlayFabAuthService::PlayFabId = player;
    PlayFabCommunicator::LoadTitleData();
    EXPECT_NE(last.find(R"("SpecificRevision":)" + std::string(revision)), std::string::npos) << last;
    for (int i = 0; i < 3; ++i) world.RunFrame(0.02f);
  }
}

TEST_F(TitleDataLoading, FetchesDataAgainIfTheCacheIsDamaged) {
  EXPECT_TRUE(Start("ANN", kFullReply));
  std::string bytes = folder.Read("cache");
  bytes.resize(bytes.size() / 2);
  folder.Write("cache", bytes);
  EXPECT_TRUE(Start("ANN", kFullReply));
  EXPECT_EQ(known, 0);
  EXPECT_EQ(now, 5);
}

}  // namespace
}  // namespace Viza
