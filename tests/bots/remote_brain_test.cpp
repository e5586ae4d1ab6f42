#include "battle/core/monsters/field_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "bots/bot_brain.h"
#include "engine/device/web.h"
#include "engine/json.h"
#include "fixtures/one_world.h"
#include "fixtures/trial_battle.h"
#include "rules/battles/game_result_information.h"
#include "rules/battles/string_cache.h"
#include "rules/global_common.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

using enum VizaType;

/// A bot in a battle that stays in one wave. The test chooses the replies of the play service.
class RemoteBrainTest : public OneWorld {
 protected:
  RemoteBrainTest() {
    AddWebHandler(*GlobalCommon::pelkServerEndpoint, [this](const WebRequest& request, auto reply) {
      requests.push_back(request.address.substr(GlobalCommon::pelkServerEndpoint->size()));
      if (request.address.find("/init/") != std::string::npos)
        return failures-- > 0 ? reply(503, "") : reply(200, "p/1");
      if (request.body) snapshot = ReadJson<PlaySnapshotData>(*request.body).value();
      ownActions += snapshot.player.actions.size();
      otherActions += snapshot.opponent.actions.size();
      reply(200, std::exchange(answer, R"({"action":"NoAction"})"));
    });
  }
  void AddBrain(int botLevel, bool isOpponent = false) {
    auto& brain = runner->Object().AddChild("Bot").Add<BotBrain>();
    brain.player = isOpponent ? own.other : &own;
    brain.Setup({.strategy = {.type = "pelk"},
                 .revision = "r 1",
                 .version = "7",
                 .epsilon = 0.1f,
                 .botLevel = botLevel});
    RunFrames(2);
  }
  void Place(std::initializer_list<VizaType> dice) {
    int column = 0;
    for (const VizaType type : dice)
      own.VizaField.PlaceNormalTower({0, column++}, type, 1, VizaCreationType::Default);
    RunFrames(50);
  }
  void ReplyWith(const std::string& actions) {
    answer = actions;
    RunFrames(250);  // longer than the longest pause between two requests
  }
  static std::string MergeAction(int from, int to) {
    return R"({"action":"Merge","coord_from":[0,)" + std::to_string(from) + R"(],"coord_to":[0,)" +
           std::to_string(to) + "]}";
  }

  BattleRunner* runner = &StartBattle(std::make_unique<FixedPhaseStateMachine>(GameState::Wave));
  Player& own = runner->battle->Player;
  std::vector<std::string> requests;
  std::string answer = R"({"action":"NoAction"})";
  int failures = 0;  // number of "/init/" requests that fail before one succeeds
  PlaySnapshotData snapshot;
  std::size_t ownActions = 0, otherActions = 0;  // numbers of actions in all snapshots
};

TEST_F(RemoteBrainTest, PerformsTheActionsOfTheReply) {
  own.SPMine = 200;
  own.SCost = 50;
  Place({Fire, Fire});
  AddBrain(1);
  EXPECT_EQ(requests[0], "/ai-play/init/tower-quorin/r%201");
  RunFrames(10);
  EXPECT_EQ(requests[1],
            "/ai-play/play/tower-quorin/r%201/p%2F1?epsilon=0.1&v=7&soul_penalty=40&dodge_prob=0");
  ReplyWith(R"({"actions":[{"action":"Summon"},)" + MergeAction(0, 1) + "]}");
  EXPECT_EQ(own.NormalTowerSummonedCount, 1);
  EXPECT_EQ(own.MergeCount, 1);
  EXPECT_EQ(snapshot.player.soul, 150);
  EXPECT_EQ(snapshot.player.fieldTowers.size(), 2U);
  EXPECT_EQ(snapshot.opponent.fieldTowers.size(), 0U);
}

TEST_F(RemoteBrainTest, RequestsActionsMoreOftenWithMoreTrophies) {
  const auto countRequestsWith = [&](int trophy) {
    own.photonPlayer->SetProperties({{std::string(StringCache::Trophy), trophy}});
    requests.clear();
    RunFrames(50 * 60);
    return static_cast<int>(requests.size());
  };
  AddBrain(10);
  RunFrames(50);
  EXPECT_NEAR(countRequestsWith(0), 20, 2);
  EXPECT_NEAR(countRequestsWith(4000), 57, 4);
}

TEST_F(RemoteBrainTest, ReportsAttacksOnItsDice) {
  Place({Fire});
  AddBrain(10);
  FieldAid::StartToKill({0, 0}, *own.other);
  RunFrames(20);
  ASSERT_EQ(snapshot.player.attackStates.size(), 1U);
  EXPECT_EQ(snapshot.player.attackStates[0].name, "Assassin");
  EXPECT_EQ(snapshot.player.attackStates[0].targetCoord, (std::vector{0, 0}));
  EXPECT_TRUE(snapshot.opponent.attackStates.empty()) << "the aid only attacks one side";
}

TEST_F(RemoteBrainTest, ReportsTheStateOfItsKingsSkill) {
  using enum PlaySnapshot::SkillStateType;
  own.VizaField.PlaceKingTower(KingTowerType::Iron);
  own.VizaField.KingTower()->InitSkillTimeStamp(0);
  AddBrain(10);
  RunFrames(5);
  EXPECT_EQ(snapshot.player.skillStates.at(0).stateType, Cooldown);
  EXPECT_GT(snapshot.player.skillStates[0].coolTime, 1);
  own.VizaField.KingTower()->InitSkillTimeStamp(-100'000);
  RunFrames(20);
  EXPECT_EQ(snapshot.player.skillStates.at(0).stateType, Ready);
}

TEST_F(RemoteBrainTest, RetriesAfterFourFailedRequests) {
  failures = 4;
  AddBrain(10);
  ReplyWith(R"({"action":"Summon"})");
  EXPECT_EQ(own.NormalTowerSummonedCount, 1);
}

TEST_F(RemoteBrainTest, BeginnersIgnoreTenRequestsToMergeSouls) {
  own.SPMine = 0;
  Place({Soul, Soul});
  AddBrain(2);
  for (int i = 0; i < 10; ++i) ReplyWith(MergeAction(0, 1));
  EXPECT_EQ(own.MergeCount, 0);
  ReplyWith(MergeAction(0, 1));
  EXPECT_EQ(own.MergeCount, 1);
}

TEST_F(RemoteBrainTest, BeginnersMergeDamageDealersInsteadOfSummoning) {
  own.SPMine = 100;
  Place({Fire, Fire, Soul, Frozen});
  AddBrain(3);
  ReplyWith(R"({"action":"Summon"})");
  EXPECT_EQ(own.MergeCount, 1);
  EXPECT_EQ(own.NormalTowerSummonedCount, 0);
}

TEST_F(RemoteBrainTest, BeginnersIgnoreTenRequestsToUseASkill) {
  own.VizaField.PlaceKingTower(KingTowerType::Iron);
  own.VizaField.KingTower()->InitSkillTimeStamp(-100'000);
  own.SPMine = 0;
  AddBrain(2);
  for (int i = 0; i < 10; ++i) ReplyWith(R"({"action":"UseSkill"})");
  EXPECT_EQ(own.ActiveSkillUseCount, 0);
  ReplyWith(R"({"action":"UseSkill"})");
  EXPECT_EQ(own.ActiveSkillUseCount, 1);
}

TEST_F(RemoteBrainTest, ReportsActionsOfBothSides) {
  AddBrain(10);
  AddBrain(10, true);
  ASSERT_TRUE(own.Summon());
  RunFrames(250);
  EXPECT_EQ(ownActions, 1U);
  EXPECT_EQ(otherActions, 1U);
}

TEST_F(RemoteBrainTest, LowLevelBotsGetNoPowerUps) {
  Place({Fire});
  own.SCost = 10;
  own.SPMine = 1000;
  ASSERT_TRUE(own.Summon());
  AddBrain(8);
  ReplyWith(R"({"action":"PowerUp","tower":"Fire"})");
  EXPECT_EQ(own.NormalTowerSummonedCount, 2) << "the bot should summon instead";
  own.SCost = 100'000;
  for (int i = 0; i < 10; ++i) ReplyWith(R"({"action":"PowerUp","tower":"Fire"})");
  const int points = own.SP();
  ReplyWith(R"({"action":"PowerUp","tower":"Fire"})");
  EXPECT_EQ(own.SP(), points - 100) << "the bot should pay the price";
  EXPECT_EQ(own.HandPowerUp.At(0), 1) << "the bot must not get the power-up";
}

/// A bot with enough SP must keep acting. The play service's replies and the bot's level must not prevent
/// that.
TEST_F(RemoteBrainTest, ActsEveryTenSecondsIfItHasEnoughPoints) {
  const auto actionCount = [&] { return own.NormalTowerSummonedCount + own.MergeCount + own.PowerUpCount; };
  own.SCost = 50;
  own.SPMine = 40;
  AddBrain(1);
  RunFrames(50 * 15);
  EXPECT_EQ(actionCount(), 0) << "the bot can't afford anything";
  own.SPMine = 100'000;
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 5; ++column)
      own.VizaField.PlaceNormalTower({row, column}, Soul, 1 + row, VizaCreationType::Default);
  for (int times = 0; times < 20; ++times) {
    const int before = actionCount();
    RunFrames(50 * 10);
    ASSERT_GT(actionCount(), before) << "no action after " << times * 10 << " s";
  }
}

TEST_F(RemoteBrainTest, IgnoresInvalidReplies) {
  own.SPMine = 0;
  Place({Fire, Fire});
  AddBrain(10);
  for (const std::string& nonsense :
       {std::string("{"), std::string(R"({"action":"Dance"})"), std::string(R"({"action":"Merge"})"),
        std::string(R"({"action":"Merge","coord_from":[0],"coord_to":[0,1]})"), MergeAction(0, 0),
        MergeAction(0, 9)})
    ReplyWith(nonsense);
  EXPECT_EQ(own.VizaField.GetTotalVizaCount(), 2);
  EXPECT_EQ(own.MergeCount, 0);
}

class DeckReportTest : public OneWorld {};

TEST_F(DeckReportTest, ReportsThePersonForWinsAndDefeats) {
  std::vector<std::string> reports;
  AddWebHandler(*GlobalCommon::pelkServerEndpoint, [&](const WebRequest& request, auto reply) {
    reports.push_back(request.address.substr(GlobalCommon::pelkServerEndpoint->size()) + *request.body);
    reply(200, "");
  });
  GameResultInformation result;
  result.isWin = true;
  result.winnerId = "bot";
  result.winnerTrophy = 900;
  result.loserId = "person";
  result.loserTrophy = 800;
  result.wave = 4;
  GameDataBridge::ReportDeckResult("", result);
  GameDataBridge::ReportDeckResult("d 1", result);
  result.isWin = false;
  std::swap(result.winnerId, result.loserId);
  GameDataBridge::ReportDeckResult("d 1", result);
  result.isVoid = true;
  GameDataBridge::ReportDeckResult("d 1", result);
  result.isVoid = false;
  result.isDraw = result.isWin = true;
  std::swap(result.winnerId, result.loserId);
  GameDataBridge::ReportDeckResult("d 1", result);
  result.isDraw = result.isWin = false;
  result.gameMode = GameMode::Coop;
  std::swap(result.winnerId, result.loserId);
  GameDataBridge::ReportDeckResult("d 1", result);
  RunFrames(2);
  const std::string begin = R"(/bot-deck/tower-quorin/d%201{"player_id":"person","player_trophy":)";
  EXPECT_EQ(reports, (std::vector{begin + R"(800,"mode":"Battle","bot_win":1,"wave":4})",
                                  begin + R"(900,"mode":"Battle","bot_win":0,"wave":4})",
                                  begin + R"(800,"mode":"Battle","bot_win":0,"wave":4})",
                                  begin + R"(900,"mode":"Coop","bot_win":0,"wave":4})"}));
}

TEST(GameDataBridge, ReadsReplies) {
  const auto count = [](const char* text) { return GameDataBridge::PutPlayAction(text).size(); };
  EXPECT_EQ(count(R"({"actions":[{"action":"NoAction"}]})"), 0U);
  EXPECT_EQ(count(R"({"action":"NoAction"})"), 0U);
  EXPECT_EQ(count(R"({"actions":[{"action":"NoAction"},{"action":"Summon"}]})"), 2U);
  EXPECT_EQ(count(R"({"action":"Summon","value":{"x":1}})"), 1U);
  EXPECT_EQ(GameDataBridge::GetPenaltySP(80, 5), 70) << "expected the result in single precision";
  EXPECT_EQ(GameDataBridge::GetPenaltySP(50, 0), 40);
  EXPECT_EQ(GameDataBridge::GetDodgeProb(99), 90);
}

}  // namespace
}  // namespace Viza
