#include "battle/core/heartbeat.h"
#include "fixtures/two_players.h"
#include "rules/global_common.h"

namespace Viza {
namespace {

class OnlineGame : public TwoPlayers {
 protected:
  void ExpectSameResult() {
    ASSERT_TRUE(IsOver(a) && IsOver(b));
    const auto resultOf = [&](auto& player) {
      return ClientOf(player).CurrentRoom()->Properties().template Get<RoomTable>("result");
    };
    EXPECT_EQ(resultOf(a), resultOf(b));
    EXPECT_FALSE(resultOf(a).entries.empty());
  }
  /// Calls `lastAction` on A's client and disconnects it before it has sent a result. Expects that B wins.
  void ExpectBWinsAfter(const std::function<void()>& lastAction) {
    StartGame();
    Play(30);
    In(a, [&] {
      lastAction();
      RoomClient::Instance().SendAllNow();
      RoomClient::Instance().Disconnect();
    });
    RunFrames(20);
    ASSERT_TRUE(IsOver(b));
    result = ClientOf(b).CurrentRoom()->Properties().Get<RoomTable>("result");
    EXPECT_EQ(result.Get<std::string>("winner"), b.userId);
  }
  RoomTable result;
};

TEST_F(OnlineGame, ADuelHasOneResult) {
  StartGame();
  Play(1200);
  ExpectSameResult();
  result = ClientOf(a).CurrentRoom()->Properties().Get<RoomTable>("result");
  EXPECT_GT(result.Get<std::int64_t>("winnerMaxDPS"), 0);
  EXPECT_GT(result.Get<std::int64_t>("loserMaxDPS"), 0);
}

TEST_F(OnlineGame, BothClientsStartOnceAndCompleteTheEnd) {
  StartGame();
  int started = 0;
  for (TwoWorlds::Player* player : {&a, &b})
    In(*player, [&] { BattleOf(*player).GSM->OnStartGame.Add(&BattleOf(*player), [&](int) { ++started; }); });
  Play(10);
  EXPECT_EQ(started, 2);
  In(b, [&] { BattleOf(b).Finish(&BattleOf(b).Opponent, true); });
  RunFrames(10);
  EXPECT_FALSE(BattleOf(a).GSM->IsCompleteEndState());
  for (TwoWorlds::Player* player : {&b, &a})
    In(*player, [&] { BattleOf(*player).GSM->SetGameStateEndCompletly(); });
  RunFrames(10);
  for (TwoWorlds::Player* player : {&a, &b}) EXPECT_TRUE(BattleOf(*player).GSM->IsCompleteEndState());

  const auto getLastPingTime = [&] {
    return Heartbeat::GetPlayerPing(*BattleOf(a).Opponent.photonPlayer).reportedAt;
  };
  const int last = getLastPingTime();
  RunFrames(100);
  EXPECT_EQ(getLastPingTime(), last) << "heartbeats should stop after the end of the battle";
}

/// A client that has stopped must not become master again, however bad the other client's connection is.
TEST_F(OnlineGame, StoppedClientDoesNotBecomeMasterAgain) {
  StartGame();
  Play(10);
  In(a, [] { RoomClient::Instance().simulatedLag = {.delayMilliseconds = 600}; });
  const auto isMaster = [](TwoWorlds::Player& player) { return ClientOf(player).IsMaster(); };
  for (int i = 0; i < 500 && !isMaster(b); ++i) RunFrames();
  ASSERT_TRUE(isMaster(b)) << "B has the better connection, so it should become master";
  RunFrames(200);
  In(b, [] {
    Room& room = *RoomClient::Instance().CurrentRoom();
    room.SetMaster(*room.LocalMember()->NextMember());
    RoomClient::Instance().SendAllNow();
  });
  for (int i = 0; i < 250; ++i) {
    services.Step(now += 20, a.world.GetClock().UnixSeconds());
    a.world.RunFrame(0.02f);
    if (i > 50) ASSERT_TRUE(isMaster(a)) << i;
  }
}

TEST_F(OnlineGame, HasOneResultIfBothPlayersSurrenderAtOnce) {
  StartGame();
  Play(10);
  for (TwoWorlds::Player* player : {&a, &b})
    In(*player, [&] { BattleOf(*player).Finish(&BattleOf(*player).Opponent, true); });
  RunFrames(10);
  ExpectSameResult();
}

TEST_F(OnlineGame, NewMasterReportsADefeat) {
  ExpectBWinsAfter([this] {
    BattleOf(a).Player.HP = 0;
    BattleOf(a).Player.SendChanges();
  });
  EXPECT_FALSE(result.Get<bool>("isSurrender"));
}
TEST_F(OnlineGame, ConnectedPlayerWinsWhenBothKingsFall) {
  StartGame();
  Play(30);
  In(b, [] { RoomClient::Instance().Disconnect(); });
  RunFrames(20);
  In(a, [&] {
    for (Viza::Player* side : BattleOf(a).sides) side->Damage(3);
  });
  RunFrames(20);
  result = ClientOf(a).CurrentRoom()->Properties().Get<RoomTable>("result");
  EXPECT_EQ(result.Get<std::string>("winner"), a.userId);
  EXPECT_FALSE(result.Get<bool>("isDraw"));
}
TEST_F(OnlineGame, NewMasterReportsASurrender) {
  ExpectBWinsAfter([this] { BattleOf(a).GSM->SetGameStateEnd(); });
  EXPECT_TRUE(result.Get<bool>("isSurrender"));
}

TEST_F(OnlineGame, OpponentsNameAndHandAreKeptAfterLeaving) {
  StartGame();
  Play(10);
  In(b, [] { RoomClient::Instance().LeaveRoom(); });
  RunFrames(20);
  const auto& opponent = BattleOf(a).Opponent;
  EXPECT_TRUE(IsOver(a));
  EXPECT_FALSE(opponent.photonPlayer);
  EXPECT_EQ(opponent.GetNickName(), "Ann");
  EXPECT_EQ(opponent.Properties().Get<int>("hand0_VizaType"), static_cast<int>(kTestHand[0]));
}

/// If the server runs inside the game, closing the window surrenders a duel, because the player's place can't
/// be kept. A separate server keeps it.
TEST_F(OnlineGame, ClosingAGameWithItsOwnServerSurrenders) {
  StartGame();
  Play(10);
  const auto close = [&] {
    In(a, [] { World::Current().GetStage().NotifyQuit(); });
    RunFrames(10);
  };
  close();
  EXPECT_FALSE(IsOver(b));
  In(a, [] { GlobalCommon::hasEmbeddedServer = true; });
  close();
  ExpectSameResult();
  EXPECT_EQ(ClientOf(b).CurrentRoom()->Properties().Get<RoomTable>("result").Get<std::string>("loser"),
            BattleOf(a).Player.UserId());
}

}  // namespace
}  // namespace Viza
