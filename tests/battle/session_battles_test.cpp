#include "battle/core/game_scene.h"
#include "worlds/two_sessions.h"
#include "worlds/whole_game.h"

namespace Viza {
namespace {

/// Whole battles between two players' programs, as they find each other in the lobby.
class SessionBattles : public TwoSessions {
 protected:
  void Start(GameMode mode, const std::string& dungeon = "") {
    for (const Player* player : {&a, &b})
      In(*player, [&] {
        EXPECT_TRUE(player->session->QuickMatch(
            {.gameMode = mode, .dungeonId = dungeon, .owner = player->session, .afterFail = [] { FAIL(); }}));
      });
    SecondsUntilBothAreIn(std::string(NameOf(mode)) + "Scene");
  }
  static Battle* BattleOf(const Player& player) {
    const World::Scope scope(*player.world);
    GameScene* scene = GameScene::Instance();
    return scene ? scene->Battle.Get() : nullptr;
  }
  static bool IsMaster(const Player& player) {
    return In(player, [] { return RoomClient::Instance().IsMaster(); });
  }
  static bool IsOver(const Player& player) {
    const Battle* battle = BattleOf(player);
    return battle && battle->GSM->IsEndSquenceState();
  }
  /// Both act as simple players do.
  void Play(const std::function<bool()>& until, int atMostSeconds, bool mustHappen = true) {
    for (int step = 0; step < 50 * atMostSeconds && !until(); ++step) {
      for (const Player* player : {&a, &b}) {
        if (!player->world) continue;
        In(*player, [&] {
          Battle* battle = BattleOf(*player);
          if (battle && battle->Player.photonPlayer) (player == &a ? m_first : m_second).Act(battle->Player);
        });
      }
      Turn();
    }
    if (mustHappen) ASSERT_TRUE(until());
  }
  static std::string Board(const Viza::Player& side) {
    std::string text;
    for (const VizaField::Slot& slot : side.VizaField.VizaSlots())
      text += slot.viza ? std::string(NameOf(slot.viza->vizaType)) + std::to_string(slot.viza->dotCount) + " "
              : slot.gimmick ? "# "
                             : "- ";
    return text;
  }
  void ExpectTheSame() {
    EXPECT_EQ(Board(BattleOf(a)->Player), Board(BattleOf(b)->Opponent));
    EXPECT_EQ(Board(BattleOf(b)->Player), Board(BattleOf(a)->Opponent));
    EXPECT_EQ(BattleOf(a)->Player.HP, BattleOf(b)->Opponent.HP);
    EXPECT_EQ(BattleOf(b)->Player.HP, BattleOf(a)->Opponent.HP);
    EXPECT_EQ(BattleOf(a)->GSM->gameStateInfo.waveRound, BattleOf(b)->GSM->gameStateInfo.waveRound);
  }
  void ExpectOneResult() {
    EXPECT_EQ(ResultOf(a), ResultOf(b));
    EXPECT_FALSE(ResultOf(a).entries.empty());
  }
  void BackToTheLobby() {
    for (const Player* player : {&a, &b})
      In(*player, [&] {
        player->session->Leave(player->session, {}, false);
        World::Current().GetStage().LoadScene("MainScene");
      });
    SecondsUntilBothAreIn("MainScene");
  }
  static RoomTable ResultOf(const Player& player) {
    return In(player, [] {
      const Room* room = RoomClient::Instance().CurrentRoom();
      return room ? room->Properties().Get<RoomTable>("result") : RoomTable{};
    });
  }

 private:
  SimplePlayer m_first, m_second;
};

TEST_F(SessionBattles, EndWithOneResultInEachMode) {
  const std::pair<GameMode, const char*> cases[] = {
      {GameMode::Battle, ""}, {GameMode::Coop, ""}, {GameMode::Mirror, ""}, {GameMode::Dungeon, "D001"}};
  for (const auto& [mode, dungeon] : cases) {
    SCOPED_TRACE(NameOf(mode));
    Start(mode, dungeon);
    Play([&] { return IsOver(a) && IsOver(b); }, 1200);
    Wait(0.2);
    ExpectTheSame();
    ExpectOneResult();
    BackToTheLobby();
  }
}

TEST_F(SessionBattles, EndWithOneResultOverABadNetwork) {
  for (const Player* player : {&a, &b})
    In(*player, [] { RoomClient::Instance().lag = {.delay = 150, .jitter = 20, .loss = 0.05f}; });
  for (const GameMode mode : {GameMode::Battle, GameMode::Coop}) {
    SCOPED_TRACE(NameOf(mode));
    Start(mode);
    Play([&] { return IsOver(a) && IsOver(b); }, 1200);
    Wait(2);
    ExpectTheSame();
    ExpectOneResult();
    BackToTheLobby();
  }
}

TEST_F(SessionBattles, GoOnWhenOneIsKilledInMidWave) {
  const std::pair<GameMode, const char*> cases[] = {
      {GameMode::Battle, ""}, {GameMode::Coop, ""}, {GameMode::Dungeon, "D001"}};
  for (const auto& [mode, dungeon] : cases) {
    for (const bool isMaster : {false, true}) {
      SCOPED_TRACE(std::string(NameOf(mode)) + (isMaster ? ", the master" : ", the other"));
      Start(mode, dungeon);
      const auto inWave = [&](const Player& player) {
        const Battle* battle = BattleOf(player);
        return battle && battle->GSM->Is(GameState::Wave) &&
               battle->GSM->gameStateInfo.currentStateProgress == 2;
      };
      Play([&] { return inWave(a) && inWave(b); }, 30);
      Play([] { return false; }, 5, false);
      Player& killed = IsMaster(a) == isMaster ? a : b;
      Player& other = &killed == &a ? b : a;
      const std::string device = killed.device;
      Kill(killed);
      Play([&] { return IsMaster(other); }, 6);
      Play([] { return false; }, 2, false);
      Open(killed, device);
      In(killed, [&] { killed.session->TryToRejoin(killed.session, [] { FAIL(); }); });
      EXPECT_LT(SecondsUntil([&] { return BattleOf(killed) && BattleOf(killed)->GSM->tick > 0; }), 5);
      Play([] { return false; }, 2, false);
      EXPECT_TRUE(IsMaster(other));
      ExpectTheSame();
      EXPECT_EQ(BattleOf(killed)->GSM->gameStateInfo.gameState,
                BattleOf(other)->GSM->gameStateInfo.gameState);
      const auto count = [&](const Player& player) {
        return BattleOf(player)->Player.MonsterManager.Monsters().size() +
               BattleOf(player)->Opponent.MonsterManager.Monsters().size();
      };
      EXPECT_NEAR(static_cast<double>(count(killed)), static_cast<double>(count(other)), 2);
      Play([&] { return IsOver(a) && IsOver(b); }, 1200);
      Wait(0.2);
      ExpectOneResult();
      BackToTheLobby();
    }
  }
}

}  // namespace
}  // namespace Viza
