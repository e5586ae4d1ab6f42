#include "battle/scene/game_scene.h"
#include "battle/ui/canvas/disconnected_toast.h"
#include "battle/ui/results/result_screen.h"
#include "core/popups/toast_message.h"
#include "core/scenes/bridge.h"
#include "engine/format.h"
#include "fixtures/two_lobbies.h"
#include "online/rooms/room_client.h"
#include "player/changes/player_data_manager.h"
#include "texts/session.h"

namespace Viza {
namespace {

class InterruptedDuel : public TwoLobbies {
 protected:
  void PlayUntil(const std::function<bool()>& holds) {
    for (int i = 0; i < 50 * 60 && !holds(); ++i) RunFrame();
    ASSERT_TRUE(holds());
  }
  void BeginDuel() {
    for (World* world : worlds) In(*world, [] { MainScene::Instance()->PlayBattle(); });
    for (World* world : worlds)
      PlayUntil([&] {
        return In(*world, [] {
          const GameScene* scene = GameScene::Instance();
          return scene && scene->battle->GSM->Is(GameState::Wave);
        });
      });
  }
  static bool IsResultShown() {
    return GameScene::Instance()->Object().GetHereOrBelow<ResultScreen>(true)->Object().IsActiveInScene();
  }
  static bool IsInLobby() { return World::Current().GetStage().SceneName() == "MainScene"; }
  /// Restarts the current player's game, as after a crash.
  static void RestartGame() {
    RoomClient::Instance().Disconnect();
    World::Current().GetStage().LoadScene("HomeScene");
  }
  void WaitWithoutB(int seconds) {
    for (int i = 0; i < 50 * seconds; ++i) {
      services.Step(now += 20, a.GetClock().UnixSeconds());
      a.RunFrame(0.02f);
    }
  }
  /// Begins a duel, and ends it while B's program isn't running. Then waits until B has restarted and is back
  /// in the lobby. `hasWon`: B wins the duel.
  void EndDuelWhileBIsAway(bool hasWon) {
    BeginDuel();
    In(b, RestartGame);
    RunFrame();
    In(a, [] {
      // Enough hit points for the whole duel, because no dice protect the kings.
      for (Player* side : GameScene::Instance()->battle->sides) side->HP = 100;
    });
    WaitWithoutB(25);
    In(a, [&] {
      Battle& battle = *GameScene::Instance()->battle;
      (hasWon ? battle.Player : battle.Opponent).HP = 0;
    });
    WaitWithoutB(10);
    In(a, [] { GameScene::Instance()->LeaveGame(); });
    WaitWithoutB(3);
    PlayUntil([&] { return In(b, IsInLobby); });
  }
};

TEST_F(InterruptedDuel, ShowsNoNetworkWarningWhenTheOpponentRejoins) {
  BeginDuel();
  In(b, RestartGame);
  RunFrame();
  WaitWithoutB(5);
  bool isWarningShown = false;
  PlayUntil([&] {
    isWarningShown |= In(
        a, [] { return World::Current().GetStage().Root().GetHereOrBelow<DisconnectedToast>() != nullptr; });
    return In(b, [] { return GameScene::Instance() && GameScene::Instance()->battle->GSM->tick > 50; });
  });
  EXPECT_FALSE(isWarningShown);
}

TEST_F(InterruptedDuel, ShowsRewardsToAWinnerAfterRestarting) {
  std::map<std::string, int> shown;
  In(b, [&] {
    PlayerDataManager& manager = PlayerDataManager::instance();
    manager.Reset();  // as in a client that has just started
    const auto note = [&](PlayerDataManager::CounterEvent& counter, const char* name) {
      counter.Add(&manager, [&shown, name](const auto& change) { shown[name] += change.addAmount; });
    };
    note(manager.OnTrophiesChanged, "trophies");
    note(manager.OnCoinsChanged, "coins");
    note(manager.OnExpChanged, "games");
  });
  EndDuelWhileBIsAway(true);
  Wait(3);
  In(b, [&] {
    const PlayerData_History& game = PlayerData::instance().histories.back();
    EXPECT_GT(game.trophyDiff, 0);
    EXPECT_EQ(shown, (std::map<std::string, int>{
                         {"trophies", game.trophyDiff}, {"coins", game.wonCoin}, {"games", 1}}));
  });
}

TEST_F(InterruptedDuel, ReportsADefeatAfterRestarting) {
  EndDuelWhileBIsAway(false);
  PlayUntil([&] { return In(b, [] { return ToastMessage::IsShown(); }); });
  In(b, [] {
    const int trophies = PlayerData::instance().histories.back().trophyDiff;
    EXPECT_EQ(ToastMessage::instance()->Object().GetHereOrBelow<Label>()->text,
              Format(Texts::battleLeftText(), trophies));
  });
}

TEST_F(InterruptedDuel, IsNotReportedAfterItsResultWasSeen) {
  BeginDuel();
  In(b, [] { GameScene::Instance()->Finish(&GameScene::Instance()->battle->Opponent, true); });
  PlayUntil([&] { return In(b, IsResultShown); });
  In(b, RestartGame);
  PlayUntil([&] { return In(b, IsInLobby); });
  Wait(1);
  EXPECT_FALSE(In(b, [] { return ToastMessage::IsShown(); }));
}

/// The connection is lost after the duel has ended. The result screen must still open.
TEST_F(InterruptedDuel, ShowsItsResultDespiteALateDisconnection) {
  BeginDuel();
  In(b, [] { GameScene::Instance()->Finish(&GameScene::Instance()->battle->Opponent, true); });
  PlayUntil([&] { return In(b, [] { return GameScene::Instance()->battle->Result() != nullptr; }); });
  In(b, [] {
    ASSERT_FALSE(IsResultShown());
    RoomClient::Instance().Disconnect();
  });
  PlayUntil([&] { return In(b, [] { return !GameScene::Instance() || IsResultShown(); }); });
  EXPECT_TRUE(In(b, [] { return GameScene::Instance(); }));
}

/// Both players leave before the duel begins. The lobby must not search for another opponent then.
TEST_F(InterruptedDuel, DoesNotSearchAgainWhenBothPlayersLeave) {
  for (World* world : worlds) In(*world, [] { MainScene::Instance()->PlayBattle(); });
  PlayUntil([&] { return In(a, [] { return GameScene::Instance() != nullptr; }); });
  In(a, [] {
    ASSERT_FALSE(RoomClient::Instance().CurrentRoom()->HasBattleStarted());
    GameScene::Instance()->LeaveGame();
  });
  In(b, [] { EXPECT_TRUE(RoomClient::Instance().LeaveRoom()); });
  for (int i = 0; i < 5; ++i) RunFrame();
  In(a, [] {
    bool searchesAgain = false;
    lobbyBridge->TryGet(SearchAgainKey, searchesAgain);
    EXPECT_FALSE(searchesAgain);
  });
}

}  // namespace
}  // namespace Viza
