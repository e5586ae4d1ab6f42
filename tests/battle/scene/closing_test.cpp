#include "core/popups/yes_no_popup.h"
#include "engine/stage.h"
#include "fixtures/client_with_bots.h"
#include "online/rooms/room_client.h"
#include "player/session/rejoin_info.h"
#include "rules/global_common.h"
#include "texts/battle.h"

namespace Viza {
namespace {

/// The player closes the window during a battle, in a game that contains its own server.
class ClosingTheWindow : public ClientWithBots {
 protected:
  void EnterBattle(GameMode mode, const std::string& dungeon = "") {
    ClientWithBots::EnterBattle(mode, dungeon);
    GlobalCommon::hasEmbeddedServer = true;
    // so that monsters don't defeat a king during the test
    for (Player* side : GetBattle().sides) side->HP = 100;
  }
  static YesNoPopup* FindQuestion() {
    return dynamic_cast<YesNoPopup*>(GameScene::Instance()->GetCurrentPopup());
  }
  /// Whether the question is open and contains the text.
  static bool QuestionContains(std::string_view text) {
    return FindQuestion() && TextsOf(FindQuestion()->Object()).find(text) != std::string::npos;
  }
  /// Quits the game as if its window had been closed, then starts it again and waits for the lobby.
  void Restart() {
    ASSERT_TRUE(world->GetStage().IsQuitting());
    world->GetStage().NotifyQuit();
    services.Step(now += 20, world->GetClock().UnixSeconds());
    RejoinInfo::Room = "";  // prevents a return to the battle, as its room normally ends with the program
    StartProgram();
    world->GetStage().LoadScene("HomeScene");
    WaitUntil([&] { return world->GetStage().SceneName() == "MainScene"; });
  }
  static PlayerData_History LastGame() {
    const auto& games = PlayerData::instance().histories;
    return games.empty() ? PlayerData_History() : games.back();
  }
};

TEST_F(ClosingTheWindow, DuelAsksFirstAndSurrendersOnASecondClose) {
  EnterBattle(GameMode::Battle);
  GameScene& scene = *GameScene::Instance();
  for (int i = 0; i < 2; ++i) {
    scene.ShowSurrenderPopup();
    EXPECT_FALSE(QuestionContains(Texts::gameThenClosesText())) << "surrendering doesn't close the game";
    EXPECT_FALSE(scene.RequestClose());
    EXPECT_TRUE(QuestionContains(Texts::surrenderDesc()));
    EXPECT_TRUE(QuestionContains(Texts::gameThenClosesText()));
    FindQuestion()->OnCloseButtonPressed();
    Wait(0.5f);
    EXPECT_FALSE(scene.GetCurrentPopup()) << "there must only be one question at a time";
  }
  EXPECT_FALSE(world->GetStage().IsQuitting() || GetBattle().GSM->IsEndSquenceState());
  EXPECT_FALSE(scene.RequestClose());
  EXPECT_TRUE(scene.RequestClose());
  Restart();
  EXPECT_EQ(LastGame().Outcome(), BattleOutcome::Lost);
  EXPECT_TRUE(LastGame().isSurrender);
}

/// Partners keep their tickets, even in the early waves of a co-op game, in which the game offers no
/// surrender, if the bot has become master, and if the desktop session ends, which leaves no time for a
/// question.
TEST_F(ClosingTheWindow, PartnersGetTheirTickets) {
  const struct {
    const char* what;
    GameMode mode;
    const char* dungeon = "";
    bool isBotMaster = false, endsSession = false;
  } cases[] = {{"dungeon", GameMode::Dungeon, "D001"},
               {"co-op game", GameMode::Coop},
               {"the bot is master", GameMode::Coop, "", true},
               {"the session ends", GameMode::Coop, "", false, true}};
  for (const auto& [what, mode, dungeon, isBotMaster, endsSession] : cases) {
    SCOPED_TRACE(what);
    EnterBattle(mode, dungeon);
    if (isBotMaster) {
      Room& room = *RoomClient::Instance().CurrentRoom();
      room.SetMaster(*room.LocalMember()->NextMember());
    }
    Wait(12);  // a game under 10 seconds earns nothing
    ASSERT_EQ(RoomClient::Instance().IsMaster(), !isBotMaster);
    const int tickets = PlayerData::instance().CoopTickets();
    if (endsSession) {
      world->GetStage().Quit();
    } else {
      EXPECT_FALSE(GameScene::Instance()->RequestClose());
      EXPECT_TRUE(QuestionContains("rewards you earn"));
      EXPECT_TRUE(QuestionContains(Texts::gameThenClosesText()));
      EXPECT_TRUE(GameScene::Instance()->RequestClose());
    }
    Restart();
    EXPECT_GT(LastGame().wonTicket, 0);
    EXPECT_EQ(PlayerData::instance().CoopTickets(), tickets + LastGame().wonTicket);
  }
}

/// The game loses its connection while it asks whether to quit. After rejoining the battle, it must show the
/// question again.
TEST_F(ClosingTheWindow, QuestionReappearsAfterAReconnection) {
  EnterBattle(GameMode::Battle);
  EXPECT_FALSE(GameScene::Instance()->RequestClose());
  RoomClient::Instance().Disconnect();
  WaitUntil([&] { return world->GetStage().SceneName() == "HomeScene"; });
  WaitUntil([] { return GameScene::Instance() && FindQuestion(); });
  EXPECT_TRUE(GameScene::Instance()->RequestClose());
}

TEST_F(ClosingTheWindow, NoQuestionIfNothingWouldBeLost) {
  EnterBattle(GameMode::Battle);
  GameScene& scene = *GameScene::Instance();
  GlobalCommon::hasEmbeddedServer = false;
  EXPECT_TRUE(scene.RequestClose()) << "the server keeps the player's place";
  GlobalCommon::hasEmbeddedServer = true;
  EXPECT_FALSE(scene.RequestClose());
  GetBattle().Opponent.HP = 0;
  Wait(1);
  EXPECT_FALSE(scene.GetCurrentPopup()) << "the question should close when the battle ends";
  EXPECT_TRUE(scene.RequestClose());
  EXPECT_FALSE(world->GetStage().IsQuitting());
  scene.LeaveGame();

  EnterBattle(GameMode::Coop);
  GetBattle().GSM->gameStateInfo.waveRound = 0;
  EXPECT_TRUE(GameScene::Instance()->RequestClose()) << "partners lose nothing before the first wave";
}

}  // namespace
}  // namespace Viza
