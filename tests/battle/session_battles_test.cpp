#include "battle/scene/game_scene.h"
#include "bots/bots.h"
#include "core/popups/toast_message.h"
#include "engine/device/screen.h"
#include "fixtures/simulated_game.h"
#include "fixtures/temporary_folder.h"
#include "fixtures/two_sessions.h"
#include "online/accounts/account_client.h"
#include "player/backend/cloud_script_error.h"
#include "player/backend/in_app_ad_component.h"
#include "player/changes/player_cache.h"
#include "rules/battles/battle_rule.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/constants/in_app_ad.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Battles between two clients that find each other with QuickMatch.
class SessionBattles : public TwoSessions {
 protected:
  void StartMatch(GameMode mode, const std::string& dungeon = "") {
    if (mode == GameMode::Mirror) PrepareMirrorGames();
    for (const Player* player : {&a, &b})
      In(*player, [&] {
        EXPECT_TRUE(player->session->QuickMatch(
            {.gameMode = mode, .dungeonId = dungeon, .owner = player->session, .afterFail = [] { FAIL(); }}));
      });
    WaitUntilBothAreIn(std::string(NameOf(mode)) + "Scene");
  }
  static Battle* BattleOf(const Player& player) {
    const World::Scope scope(*player.world);
    GameScene* scene = GameScene::Instance();
    return scene ? scene->battle.Get() : nullptr;
  }
  static bool IsMaster(const Player& player) {
    return In(player, [] { return RoomClient::Instance().IsMaster(); });
  }
  static bool IsOver(const Player& player) {
    const Battle* battle = BattleOf(player);
    return battle && battle->GSM->IsEndSquenceState();
  }
  /// Both players act like SimplePlayer until the condition holds or this many seconds have passed.
  void PlayUntil(const std::function<bool()>& until, int maxSeconds, bool failsOnTimeout = true) {
    for (int step = 0; step < 50 * maxSeconds && !until(); ++step) {
      for (const Player* player : {&a, &b}) {
        if (!player->world) continue;
        In(*player, [&] {
          Battle* battle = BattleOf(*player);
          if (battle && battle->Player.photonPlayer)
            (player == &a ? m_playerA : m_playerB).Act(battle->Player);
        });
      }
      RunFrame();
    }
    if (failsOnTimeout) ASSERT_TRUE(until());
  }
  static std::string DescribeBoard(const Viza::Player& side) {
    std::string text;
    for (const VizaField::Slot& slot : side.VizaField.VizaSlots())
      text += slot.viza ? std::string(NameOf(slot.viza->vizaType)) + std::to_string(slot.viza->dotCount) + " "
              : slot.gimmick ? "# "
                             : "- ";
    return text;
  }
  static bool IsInWave(const Player& player) {
    const Battle* battle = BattleOf(player);
    return battle && battle->GSM->Is(GameState::Wave) &&
           battle->GSM->gameStateInfo.currentStateProgress == PhaseStep::Fighting;
  }
  void PlayFor(int seconds) {
    PlayUntil([] { return false; }, seconds, false);
  }
  void ExpectSameBoards() {
    Wait(0.2);  // until the last summons have reached the other player
    EXPECT_EQ(DescribeBoard(BattleOf(a)->Player), DescribeBoard(BattleOf(b)->Opponent));
    EXPECT_EQ(DescribeBoard(BattleOf(b)->Player), DescribeBoard(BattleOf(a)->Opponent));
    EXPECT_EQ(BattleOf(a)->Player.HP, BattleOf(b)->Opponent.HP);
    EXPECT_EQ(BattleOf(b)->Player.HP, BattleOf(a)->Opponent.HP);
    EXPECT_EQ(BattleOf(a)->GSM->gameStateInfo.waveRound, BattleOf(b)->GSM->gameStateInfo.waveRound);
  }
  void ExpectSameResult() {
    EXPECT_EQ(ResultOf(a), ResultOf(b));
    EXPECT_FALSE(ResultOf(a).entries.empty());
  }
  /// Expects that neither partner has killed far fewer monsters than the other. All monsters belong to the
  /// master, but each kill counts for the partner who made it.
  void ExpectThatBothFought() {
    const RoomTable result = ResultOf(a);
    const auto [fewer, more] =
        std::minmax({result.Get<int>("winnerMonsterKill"), result.Get<int>("loserMonsterKill")});
    EXPECT_GT(fewer, more / 3) << "kills in total: " << fewer + more;
  }
  static RoomTable ResultOf(const Player& player) {
    return In(player, [] {
      const Room* room = RoomClient::Instance().CurrentRoom();
      return room ? room->Properties().Get<RoomTable>("result") : RoomTable{};
    });
  }

 private:
  SimplePlayer m_playerA, m_playerB;
};

TEST_F(SessionBattles, EndWithOneResultInEachMode) {
  const std::pair<GameMode, const char*> cases[] = {
      {GameMode::Battle, ""}, {GameMode::Coop, ""}, {GameMode::Mirror, ""}, {GameMode::Dungeon, "D001"}};
  for (const auto& [mode, dungeon] : cases) {
    SCOPED_TRACE(NameOf(mode));
    StartMatch(mode, dungeon);
    PlayUntil([&] { return IsOver(a) && IsOver(b); }, 1200);
    ExpectSameBoards();
    ExpectSameResult();
    if (GameModeHelper::IsCoopLike(mode)) ExpectThatBothFought();
    ReturnToLobby();
  }
}

TEST_F(SessionBattles, EndWithOneResultOverABadNetwork) {
  for (const Player* player : {&a, &b})
    In(*player, [] {
      RoomClient::Instance().simulatedLag = {
          .delayMilliseconds = 150, .jitterMilliseconds = 20, .lossFraction = 0.05f};
    });
  for (const GameMode mode : {GameMode::Battle, GameMode::Coop}) {
    SCOPED_TRACE(NameOf(mode));
    StartMatch(mode);
    PlayUntil([&] { return IsOver(a) && IsOver(b); }, 1200);
    Wait(2);
    ExpectSameBoards();
    ExpectSameResult();
    ReturnToLobby();
  }
}

TEST_F(SessionBattles, ContinueWhenAClientCrashesMidWave) {
  const std::pair<GameMode, const char*> cases[] = {
      {GameMode::Battle, ""}, {GameMode::Coop, ""}, {GameMode::Dungeon, "D001"}};
  for (const auto& [mode, dungeon] : cases) {
    for (const bool isMaster : {false, true}) {
      SCOPED_TRACE(std::string(NameOf(mode)) +
                   (isMaster ? ", the master is killed" : ", the other player is killed"));
      StartMatch(mode, dungeon);
      PlayUntil([&] { return IsInWave(a) && IsInWave(b); }, 30);
      PlayFor(5);
      Player& killed = IsMaster(a) == isMaster ? a : b;
      Player& other = &killed == &a ? b : a;
      const std::string device = killed.device;
      KillProgram(killed);
      PlayUntil([&] { return IsMaster(other); }, 6);
      PlayFor(2);
      StartProgram(killed, device);
      In(killed, [&] { killed.session->TryToRejoin(killed.session, [] { FAIL(); }); });
      WaitUntil([&] { return BattleOf(killed) != nullptr; });
      bool isShown = false;  // set when the battle's intro begins
      BattleOf(killed)->GSM->Loaded.Add(killed.session, [&] { isShown = true; });
      EXPECT_LT(WaitUntil([&] { return BattleOf(killed)->GSM->tick > 0; }), 5);
      EXPECT_TRUE(isShown);
      PlayFor(2);
      EXPECT_TRUE(IsMaster(other));
      ExpectSameBoards();
      EXPECT_EQ(BattleOf(killed)->GSM->gameStateInfo.gameState,
                BattleOf(other)->GSM->gameStateInfo.gameState);
      const auto count = [&](const Player& player) {
        return BattleOf(player)->Player.MonsterManager.Monsters().size() +
               BattleOf(player)->Opponent.MonsterManager.Monsters().size();
      };
      EXPECT_NEAR(static_cast<double>(count(killed)), static_cast<double>(count(other)), 2);
      if (IsInWave(killed) && IsInWave(other))
        EXPECT_NEAR(BattleOf(killed)->Player.MonsterManager.TickInWave(),
                    BattleOf(other)->Player.MonsterManager.TickInWave(), 25);
      PlayUntil([&] { return IsOver(a) && IsOver(b); }, 1200);
      Wait(0.2);
      ExpectSameResult();
      ReturnToLobby();
    }
  }
}

/// Both players' games crash, and are started again some seconds later. The battle must continue where it
/// stopped. Neither player may lose it by having been away.
TEST_F(SessionBattles, ContinueAfterBothPlayersRestart) {
  const auto rejoin = [&](const Player& player) {
    In(player, [&] { player.session->TryToRejoin(player.session, [] { FAIL(); }); });
  };
  const std::pair<GameMode, const char*> cases[] = {
      {GameMode::Battle, ""}, {GameMode::Mirror, ""}, {GameMode::Coop, ""}, {GameMode::Dungeon, "D001"}};
  for (const auto& [mode, dungeon] : cases) {
    for (const double secondsBetweenReturns : {0.0, 0.04, 3.0}) {
      SCOPED_TRACE(std::string(NameOf(mode)) + ", the second player returns " +
                   std::to_string(secondsBetweenReturns) + " s later");
      StartMatch(mode, dungeon);
      PlayUntil([&] { return IsInWave(a) && IsInWave(b); }, 30);
      PlayFor(5);
      Player &master = IsMaster(a) ? a : b, &other = &master == &a ? b : a;
      const int tick = BattleOf(master)->Player.MonsterManager.TickInWave();
      const std::string board = DescribeBoard(BattleOf(master)->Player);
      const std::size_t monsters = BattleOf(master)->Player.MonsterManager.Monsters().size();
      const std::array devices{a.device, b.device};
      for (Player* player : {&a, &b}) KillProgram(*player);
      Wait(8);
      StartProgram(a, devices[0]);
      StartProgram(b, devices[1]);
      rejoin(other);
      Wait(secondsBetweenReturns);
      if (secondsBetweenReturns > 2) EXPECT_TRUE(IsMaster(other));
      rejoin(master);
      WaitUntil([&] {
        return BattleOf(a) && BattleOf(b) && BattleOf(a)->GSM->tick > 0 && BattleOf(b)->GSM->tick > 0;
      });
      EXPECT_NEAR(BattleOf(other)->Player.MonsterManager.TickInWave(), tick + 50 * secondsBetweenReturns, 60);
      EXPECT_EQ(DescribeBoard(BattleOf(master)->Player), board);
      if (secondsBetweenReturns < 1)
        EXPECT_NEAR(BattleOf(master)->Player.MonsterManager.Monsters().size(), monsters, 2);
      PlayFor(2);
      ExpectSameBoards();
      EXPECT_TRUE(ResultOf(a).entries.empty());
      PlayUntil([&] { return IsOver(a) && IsOver(b); }, 1200);
      Wait(0.2);
      ExpectSameResult();
      ReturnToLobby();
    }
  }
}

/// Players who restart the game must not skip a boss or an unfinished wave.
TEST_F(SessionBattles, DoNotSkipAWaveOrBossAfterARestart) {
  const auto restartBothGames = [&] {
    const std::array devices{a.device, b.device};
    for (Player* player : {&a, &b}) KillProgram(*player);
    Wait(2);
    StartProgram(a, devices[0]);
    StartProgram(b, devices[1]);
    for (const Player* player : {&a, &b})
      In(*player, [&] { player->session->TryToRejoin(player->session, [] { FAIL(); }); });
    WaitUntil([&] {
      return BattleOf(a) && BattleOf(b) && BattleOf(a)->GSM->tick > 0 && BattleOf(b)->GSM->tick > 0;
    });
    Wait(2);
  };
  const auto isInPhase = [&](GameState state, int round) {
    const GameStateInfo& phase = BattleOf(a)->GSM->gameStateInfo;
    return phase.gameState == state && phase.currentStateProgress == PhaseStep::Fighting &&
           phase.waveRound == round;
  };
  StartMatch(GameMode::Battle);
  PlayUntil([&] { return isInPhase(GameState::Boss, 1); }, 120);
  PlayFor(1);
  restartBothGames();
  EXPECT_TRUE(isInPhase(GameState::Boss, 1));
  ReturnToLobby();

  StartMatch(GameMode::Dungeon, "D001");
  const int last = BattleOf(a)->Player.MonsterManager.monsterSpawner->GetFinalWave();
  PlayUntil([&] { return isInPhase(GameState::Wave, last); }, 1200);
  restartBothGames();
  EXPECT_TRUE(isInPhase(GameState::Wave, last));
}

/// A player's game crashes and is started again while the server still considers the old connection open. The
/// player must be able to rejoin at once.
TEST_F(SessionBattles, LetACrashedPlayerRejoinImmediately) {
  StartMatch(GameMode::Battle);
  PlayUntil([&] { return IsInWave(a) && IsInWave(b); }, 30);
  const std::unique_ptr<World> crashed = std::move(a.world);
  Wait(1);
  StartProgram(a, a.device);
  In(a, [&] { a.session->TryToRejoin(a.session, [] { FAIL(); }); });
  EXPECT_LT(WaitUntil([&] { return BattleOf(a) && BattleOf(a)->GSM->tick > 0; }), 1.5);
  EXPECT_TRUE(IsMaster(b));
  PlayFor(1);
  ExpectSameBoards();
}

/// A player gives up, but their game is killed before the room has received this. They then surrender when
/// they rejoin, unless their partner has played on alone for a long time.
TEST_F(SessionBattles, EndOnlyIfASurrenderedPlayerRejoinsSoon) {
  const struct {
    GameMode mode;
    int secondsAway;
    bool endsBattle;
  } cases[] = {{GameMode::Battle, 3, true}, {GameMode::Dungeon, 3, true}, {GameMode::Dungeon, 40, false}};
  for (const auto& [mode, secondsAway, endsBattle] : cases) {
    SCOPED_TRACE(std::string(NameOf(mode)) + " after " + std::to_string(secondsAway) + " s");
    StartMatch(mode, mode == GameMode::Dungeon ? "D001" : "");
    PlayUntil([&] { return IsInWave(a) && IsInWave(b); }, 30);
    In(a, [&] {
      RoomClient::Instance().simulatedLag = {.delayMilliseconds = 5'000};
      GameScene::Instance()->Finish(mode == GameMode::Battle ? &BattleOf(a)->Opponent : nullptr, true);
    });
    KillProgram(a);
    PlayFor(secondsAway);
    ASSERT_FALSE(IsOver(b));
    StartProgram(a, a.device);
    In(a, [&] { a.session->TryToRejoin(a.session, [] { FAIL(); }); });
    PlayFor(5);
    EXPECT_EQ(IsOver(b), endsBattle);
    EXPECT_EQ(In(a, [] { return RoomClient::Instance().IsInRoom(); }), endsBattle);
    EXPECT_EQ(ResultOf(b).Get<bool>("isSurrender"), endsBattle);
    EXPECT_NE(In(a, [] { return PlayerCache::instance().IsLastGameMissingInAccount(); }), endsBattle)
        << "the lobby should wait for the end of the partner's game, which costs a heart";
    ReturnToLobby();
  }
}

/// A player gives up a battle, begins a second battle on another machine, and rejoins it on the first
/// machine. The second battle must continue, because they gave up only the first one.
TEST_F(SessionBattles, ContinueAfterAnEarlierSurrender) {
  StartMatch(GameMode::Battle);
  PlayFor(5);
  In(a, [&] { GameScene::Instance()->Finish(&BattleOf(a)->Opponent, true); });
  WaitUntil([&] { return IsOver(b); });
  ReturnToLobby();

  TemporaryFolder other;
  const auto switchComputer = [&] {
    KillProgram(a);
    std::swap(a.folder.path, other.path);
    StartProgram(a, a.device);
  };
  switchComputer();
  StartMatch(GameMode::Battle);
  PlayFor(5);
  switchComputer();
  In(a, [&] { a.session->TryToRejoin(a.session, [] { FAIL(); }); });
  PlayFor(5);
  EXPECT_TRUE(BattleOf(a) && BattleOf(a)->GSM->IsTotalActiveState());
  EXPECT_FALSE(IsOver(b));
}

TEST_F(SessionBattles, RequestAttentionAndKeepTheScreenOn) {
  int calls = 0;
  bool isSleepAllowed = true;
  In(a, [&] {
    SetDesktop({.setSleepAllowed = [&](bool allowed) { isSleepAllowed = allowed; },
                .requestAttention = [&] { ++calls; }});
    ReportWindowState({.isVisible = true, .hasFocus = false});
  });
  EXPECT_TRUE(isSleepAllowed) << "in the lobby";
  StartMatch(GameMode::Battle);
  PlayFor(5);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(isSleepAllowed);
  In(a, [&] { GameScene::Instance()->Finish(&BattleOf(a)->Opponent, true); });
  Wait(1);
  EXPECT_TRUE(isSleepAllowed) << "while the result is shown";
  In(a, [] { SetDesktop({}); });
}

TEST_F(SessionBattles, MakeTheBetterConnectedClientMaster) {
  StartMatch(GameMode::Battle);
  PlayUntil([&] { return IsInWave(a) && IsInWave(b); }, 30);
  Player &slow = IsMaster(a) ? a : b, &quick = &slow == &a ? b : a;
  for (const Player* player : {&slow, &quick})
    In(*player, [] { RoomClient::Instance().simulatedLag.delayMilliseconds = 400; });
  PlayFor(5);
  EXPECT_TRUE(IsMaster(slow)) << "the other connection is no better";
  In(quick, [] { RoomClient::Instance().simulatedLag.delayMilliseconds = 0; });
  PlayUntil([&] { return IsMaster(quick); }, 10);
  PlayUntil([&] { return BattleOf(slow)->GSM->pause && BattleOf(quick)->GSM->pause; }, 2);
  const int tick = BattleOf(quick)->GSM->tick;
  PlayFor(1);
  EXPECT_EQ(BattleOf(quick)->GSM->tick, tick);
  PlayUntil([&] { return !BattleOf(slow)->GSM->pause && !BattleOf(quick)->GSM->pause; }, 5);
  EXPECT_FALSE(IsMaster(slow));
  PlayUntil([&] { return IsOver(a) && IsOver(b); }, 1200);
  Wait(1);
  ExpectSameBoards();
  ExpectSameResult();
}

/// While one client is paused, the other one must be the master and continue the battle. Afterwards, both
/// must show the same battle again.
TEST_F(SessionBattles, ContinueAfterAClientWasPaused) {
  StartMatch(GameMode::Battle);
  PlayUntil([&] { return IsInWave(a) && IsInWave(b); }, 30);
  Player &pausedPlayer = IsMaster(a) ? a : b, &other = &pausedPlayer == &a ? b : a;
  const auto pauseFor = [&](int seconds) {
    In(pausedPlayer, [] { World::Current().GetStage().NotifyPauseChanged(true); });
    RunFrame();
    const std::int64_t start = now;
    while (now < start + 1'000 * seconds) {
      now += 20;
      services.Step(now, 1'700'000'000 + now / 1'000);
      other.world->RunFrame(0.02f);
    }
    EXPECT_TRUE(IsMaster(other));
    pausedPlayer.world->Post([] { World::Current().GetStage().NotifyPauseChanged(false); });
    pausedPlayer.world->RunFrame(static_cast<float>(seconds));
    Wait(0.5);
  };
  pauseFor(3);
  EXPECT_EQ(SceneOf(pausedPlayer), "BattleScene");
  PlayFor(1);
  ExpectSameBoards();

  In(other, [&] {
    RoomClient::Instance().CurrentRoom()->SetMaster(
        *RoomClient::Instance().CurrentRoom()->LocalMember()->NextMember());
  });
  Wait(0.2);
  pauseFor(7);
  EXPECT_EQ(SceneOf(pausedPlayer), "MainScene")
      << "after such a long pause, the client should start a new session";
  In(pausedPlayer, [&] { pausedPlayer.session->isReset = false, pausedPlayer.session->InitAuth(false); });
  WaitUntil([&] { return In(pausedPlayer, [&] { return pausedPlayer.session->isFullyReady(); }); });
  In(pausedPlayer, [&] { pausedPlayer.session->TryToRejoin(pausedPlayer.session, [] { FAIL(); }); });
  WaitUntil([&] { return BattleOf(pausedPlayer) && BattleOf(pausedPlayer)->GSM->tick > 0; });
  PlayFor(1);
  ExpectSameBoards();
}

TEST_F(SessionBattles, AreWonWhenTheOpponentLeaves) {
  StartMatch(GameMode::Battle);
  PlayUntil([&] { return IsInWave(a) && IsInWave(b); }, 30);
  In(b, [&] { b.session->Leave(b.session, {}, false); });
  PlayUntil([&] { return IsOver(a); }, 2);
  EXPECT_EQ(ResultOf(a).Get<std::string>("winner"), BattleOf(a)->Player.UserId());
}

/// Tests the buffs of advertisements, from their activation to the reward that the server pays.
TEST_F(SessionBattles, CountTheBuffsOfWatchedAdvertisements) {
  for (const auto& [type, name] : kValues<AdBuffTypes>)
    In(a, [&] {
      a.session->StartRoutine(InAppAdComponent::ActiveAdBuffAsync(type, {}, [](const auto&) { FAIL(); }));
    });
  Wait(0.5);
  StartMatch(GameMode::Dungeon, "D001");
  WaitUntil([&] { return BattleOf(a)->Player.SP() > 0 && BattleOf(b)->Player.SP() > 0; });
  EXPECT_EQ(BattleOf(a)->Player.SP(), Constants::InAppAd::BuffedInitialPlayerSP);
  EXPECT_EQ(BattleOf(b)->Player.SP(), Constants::initialPlayerSP);
  ReturnToLobby();

  StartMatch(GameMode::Battle);
  PlayFor(20);
  In(b, [&] { b.session->Leave(b.session, {}, false); });
  PlayUntil([&] { return IsOver(a); }, 120);
  Wait(1);
  In(a, [] { AuthManager::instance().RefreshPlayerData(); });
  Wait(1);
  const PlayerData& winner = In(a, []() -> const PlayerData& { return PlayerData::instance(); });
  ASSERT_FALSE(winner.histories.empty());
  EXPECT_EQ(winner.histories.back().wonCoin, Constants::InAppAd::GetBuffedValue(0, BattleRule::wonCoin(1)));
}

TEST_F(SessionBattles, LetADisconnectedBotRejoin) {
  KillProgram(b);
  Bots bots(services, 1, MakeFailOnErrorSink());
  In(a, [&] { a.session->QuickMatch({.gameMode = GameMode::Battle, .owner = a.session}); });
  WaitUntil([&] { return BattleOf(a) && BattleOf(a)->GSM->Is(GameState::Wave); });
  const auto hasOpponent = [&] {
    return In(a, [] { return OnlineManager::GetOpponentPlayer() != nullptr; });
  };
  // the newest connection is the bot's
  for (int connection = 9; hasOpponent() && connection >= 0; --connection) {
    services.GetRooms().Disconnect(connection);
    Wait(0.1);
  }
  EXPECT_FALSE(hasOpponent());
  EXPECT_LT(WaitUntil(hasOpponent), 12);
  PlayFor(1);
  EXPECT_TRUE(BattleOf(a)->GSM->IsTotalActiveState());
}

/// A player is notified when the partner surrenders. Bots have no screen, so they show no message.
TEST_F(SessionBattles, NotifyAPlayerOfThePartnersSurrender) {
  for (const bool hasScreen : {false, true}) {
    StartMatch(GameMode::Coop);
    if (hasScreen) In(a, [] { Instantiate("loader"); });
    PlayFor(5);
    In(a, [] {  // makes B the master, because only the master can surrender this early
      Room& room = *RoomClient::Instance().CurrentRoom();
      room.SetMaster(*room.LocalMember()->NextMember());
    });
    Wait(0.2);
    In(b, [&] { BattleOf(b)->Finish(nullptr, true); });
    WaitUntil([&] { return IsOver(a) && IsOver(b); });
    Wait(0.2);
    EXPECT_EQ(In(a, [] { return ToastMessage::IsShown(); }), hasScreen);
    ReturnToLobby();
  }
}

/// Each client reports each wave to the backend once. In co-op games it also reports details of every fifth
/// wave, and of each wave from 300 on.
TEST_F(SessionBattles, ReportEachWaveToTheServer) {
  std::array<std::vector<std::string>, 2> reports;
  for (const Player* player : {&a, &b})
    In(*player, [&] {
      AccountClient::Instance().SetTransport(
          [&, own = &reports[player == &b]](ServiceRequest request, auto done) {
            for (const char* what : {"GameWave", "coopModeIntermission", "GameResult"})
              if (request.body.find(what) != request.body.npos) own->emplace_back(what);
            services.QueueRequest(std::move(request), std::move(done));
          });
    });
  StartMatch(GameMode::Coop);
  PlayUntil([&] { return IsOver(a) && IsOver(b); }, 1200);
  Wait(0.2);
  const auto count = [&](int player, const char* what) {
    return std::ranges::count(reports[static_cast<std::size_t>(player)], what);
  };
  const int waves = BattleOf(a)->GSM->gameStateInfo.waveRound;
  ASSERT_GE(waves, 5);
  for (const int player : {0, 1}) {
    EXPECT_EQ(count(player, "GameWave"), waves);
    EXPECT_EQ(count(player, "coopModeIntermission"), waves / 5);
  }
  EXPECT_EQ(count(0, "GameResult") + count(1, "GameResult"), 1);
}

}  // namespace
}  // namespace Viza
