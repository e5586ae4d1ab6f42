#include "battle/loading/battle_loading_screen.h"
#include "battle/scene/game_scene.h"
#include "battle/ui/canvas/game_ui_canvas.h"
#include "battle/ui/results/dungeon_result_screen.h"
#include "engine/draw/label.h"
#include "engine/ui/text_field.h"
#include "fixtures/simulated_game.h"
#include "fixtures/two_lobbies.h"
#include "player/session/online_manager.h"
#include "popups/modes/dungeon_item.h"
#include "rules/waves/dungeon_wave_info.h"
#include "texts/modes.h"

namespace Viza {
namespace {

/// Two players go from the list of dungeons into a battle and back.
class DungeonGames : public TwoLobbies {
 protected:
  static std::string_view GetFrontPopupName() {
    const Popup* popup = Spotlight::sceneCommand()->GetCurrentPopup();
    return popup ? ClassName(typeid(*popup)) : "";
  }
  static void Press(std::string_view expected, const char* operation) {
    ASSERT_EQ(GetFrontPopupName(), expected);
    CallOperation(*Spotlight::sceneCommand()->GetCurrentPopup(), operation);
  }
  static TextField& CodeField() {
    return *Spotlight::sceneCommand()->GetCurrentPopup()->Object().GetHereOrBelow<TextField>();
  }
  static DungeonItem& FindRow(std::string_view id) {
    std::vector<DungeonItem*> rows;
    Spotlight::sceneCommand()->GetCurrentPopup()->Object().CollectHereAndBelow(rows);
    for (DungeonItem* row : rows)
      if (row->Entry().id == id) return *row;
    throw std::runtime_error("no row " + std::string(id));
  }

  /// Both players open the first dungeon and press the button with this operation.
  void PressInFirstDungeon(const char* operation) {
    for (World* world : worlds) In(*world, [] { MainScene::Instance()->OpenQuorinModePopup(); });
    Wait(0.5f);
    for (World* world : worlds) In(*world, [] { CallOperation(FindRow("D001"), "OnMatchButtonClicked"); });
    Wait(0.5f);
    for (World* world : worlds) In(*world, [&] { Press("DungeonMatchingPopup", operation); });
    Wait(0.5f);
  }
  /// Player A opens a room for B. Returns its code.
  std::string OpenRoom() {
    In(a, [] { Press("MatchWithFriendPopup", "OnConfirm"); });
    Wait(3);
    std::string code = In(a, [] { return CodeField().Text(); });
    EXPECT_EQ(code.size(), 4u);
    return code;
  }
  void JoinRoomWithCode(const std::string& code) {
    In(b, [&] {
      CodeField().SetText(code);
      Press("MatchWithFriendPopup", "OnConfirm");
    });
  }
  static bool IsFriendAwayMessageShown() {
    std::vector<Label*> labels;
    Spotlight::sceneCommand()->GetCurrentPopup()->Object().CollectHereAndBelow(labels);
    return std::ranges::any_of(labels, [](auto* label) { return label->text == Texts::friendIsAwayText(); });
  }
  void RunWithoutPlayerA(int seconds) {
    for (int i = 0; i < 50 * seconds; ++i) {
      services.Step(now += 20, b.GetClock().UnixSeconds());
      b.RunFrame(0.02f);
    }
  }
  bool AreBothIn(std::string_view scene) const {
    return std::ranges::all_of(worlds, [&](World* world) { return world->GetStage().SceneName() == scene; });
  }
  void WaitUntil(const std::function<bool()>& holds, int maxSeconds = 60) {
    for (int i = 0; i < 50 * maxSeconds && !holds(); ++i) RunFrame();
    ASSERT_TRUE(holds());
  }
  static Battle& GetBattle() { return *GameScene::Instance()->battle; }

  /// Plays until the battle is over. The towers deal so much damage that both players win.
  void Win() {
    WaitUntil([&] { return AreBothIn("DungeonScene"); });
    std::array<SimplePlayer, 2> players;
    const auto act = [&](World& world) {
      Battle* battle = GameScene::Instance() ? GameScene::Instance()->battle.Get() : nullptr;
      if (!battle || !battle->Player.photonPlayer || battle->GSM->IsEndSquenceState()) return;
      players[&world == &b].Act(battle->Player);
      for (Player* side : battle->sides) side->TowerDamageIncreaseRate = 1'000;
    };
    const auto isOver = [] { return GameScene::Instance() && GetBattle().GSM->IsEndSquenceState(); };
    WaitUntil(
        [&] {
          for (World* world : worlds) In(*world, [&] { act(*world); });
          return In(a, isOver) && In(b, isOver);
        },
        900);
  }
  /// Leaves the result screen and waits for the lobby.
  void ReturnToLobby() {
    const auto screen = [] {
      return GameScene::Instance()->gameUICanvas->Object().GetHereOrBelow<DungeonResultScreen>(true);
    };
    for (World* world : worlds)
      WaitUntil([&] { return In(*world, [&] { return screen()->Object().IsActiveInScene(); }); });
    Wait(4);
    for (World* world : worlds) In(*world, [&] { CallOperation(*screen(), "Leave"); });
    WaitUntil([&] { return AreBothIn("MainScene"); });
    Wait(8);
  }
  /// Expects that the list of dungeons is open, and that the first dungeon's reward can be claimed once.
  void CheckAndClaimReward() {
    for (World* world : worlds) {
      In(*world, [] {
        ASSERT_EQ(GetFrontPopupName(), "QuorinPopup");
        EXPECT_EQ(PlayerData::instance().DungeonHearts(), 2);
        EXPECT_EQ(FindRow("D001").Entry().done, 1);
        ASSERT_TRUE(FindRow("D001").Entry().IsClaimable());
        CallOperation(FindRow("D001"), "OnMatchButtonClicked");
      });
      Wait(0.5f);
      const int coins = In(*world, [] { return PlayerData::instance().Coins(); });
      In(*world, [] { Press("DungeonClaimPopup", "OnClaimButtonPressed"); });
      Wait(3);
      In(*world, [&] {
        const Dungeon_Dungeon& floor = TitleData::instance().dungeon().dungeons.front();
        EXPECT_EQ(PlayerData::instance().Coins(), coins + floor.rewards.front().amount);
        EXPECT_FALSE(FindRow("D001").Entry().IsClaimable());
        EXPECT_EQ(FindRow("D001").Entry().level, 1) << "the next level should be offered";
      });
    }
  }
};

TEST_F(DungeonGames, EndWithAClaimableReward) {
  PressInFirstDungeon("OnQuickMatchClicked");
  Win();
  ReturnToLobby();
  CheckAndClaimReward();
}

/// Both players disconnect while the battle is loading. When the battle has ended, the loading screen must
/// not cover its result.
TEST_F(DungeonGames, EndWhenBothPlayersDisconnectWhileLoading) {
  PressInFirstDungeon("OnQuickMatchClicked");
  const auto hasBegun = [] {
    return GameScene::Instance() && GetBattle().GSM->gameStateInfo.gameState == GameState::Starting;
  };
  WaitUntil([&] { return In(a, hasBegun) && In(b, hasBegun); });
  for (World* world : worlds) In(*world, [] { RoomClient::Instance().Disconnect(); });
  const auto isOver = [] { return GameScene::Instance() && GameScene::Instance()->IsResultStage; };
  WaitUntil([&] { return In(a, isOver) && In(b, isOver); });
  Wait(2);
  for (World* world : worlds) In(*world, [] { EXPECT_FALSE(BattleLoadingScreen::instance()->isActive); });
}

/// Both players are disconnected before player A learns that the battle has begun. A gets into it
/// nevertheless, and must not search for another match afterwards.
TEST_F(DungeonGames, ReturnToTheLobbyAfterADisconnectAtTheStart) {
  In(a, [] { RoomClient::Instance().simulatedLag = {.delayMilliseconds = 200}; });
  PressInFirstDungeon("OnQuickMatchClicked");
  WaitUntil([&] {
    const Room* room = In(b, [] { return RoomClient::Instance().CurrentRoom(); });
    return room && room->HasBattleStarted();
  });
  for (int i = 0; i < 20; ++i) services.GetRooms().Disconnect(i);
  WaitUntil([&] { return a.GetStage().SceneName() == "HomeScene"; });
  WaitUntil([&] { return AreBothIn("DungeonScene"); });
  Wait(2);
  for (World* world : worlds) In(*world, [] { GameScene::Instance()->LeaveGame(); });
  WaitUntil([&] { return AreBothIn("MainScene"); });
  Wait(3);
  EXPECT_NE(In(a, GetFrontPopupName), "MatchingPopup");
}

TEST_F(DungeonGames, ReturnToTheLobbyAfterADisconnectOnLeaving) {
  PressInFirstDungeon("OnQuickMatchClicked");
  WaitUntil([&] { return AreBothIn("DungeonScene"); });
  Wait(2);
  for (World* world : worlds) In(*world, [] { GameScene::Instance()->LeaveGame(); });
  WaitUntil([&] { return !In(a, [] { return RoomClient::Instance().IsInRoom(); }); });
  for (int i = 0; i < 20; ++i) services.GetRooms().Disconnect(i);
  WaitUntil([&] { return AreBothIn("MainScene"); }, 1);
  Wait(2);
  for (World* world : worlds) EXPECT_TRUE(In(*world, [] { return OnlineManager::instance->isFullyReady(); }));
}

/// New waves are published while both players are in the lobby. Their clients must load them before the
/// battle, because the server judges results by the current waves.
TEST_F(DungeonGames, UseTheLatestWaves) {
  for (World* world : worlds)
    In(*world, [] {
      GlobalCommon::s3Endpoint = "https://content.today";
      AddWebHandler(GlobalCommon::s3Endpoint, [](const WebRequest& request, const WebReplyCallback& reply) {
        const bool isHashList = request.address.ends_with("/wave_info_hashcodes.json");
        reply(200, isHashList ? R"({"D001": 1})" : DungeonWaveInfo::Default().ToJson());
      });
    });
  Wait(15);
  PressInFirstDungeon("OnQuickMatchClicked");
  for (World* world : worlds) {
    WaitUntil([&] { return In(*world, [] { return GameScene::Instance() && GetBattle().dungeonWaves; }); });
    EXPECT_EQ(In(*world, [] { return GetBattle().dungeonWaves->GetFinalWave(); }), 15);
  }
}

TEST_F(DungeonGames, CanBePlayedWithAFriend) {
  PressInFirstDungeon("OnFriendMatchClicked");
  JoinRoomWithCode(OpenRoom());
  Win();
  ReturnToLobby();
  CheckAndClaimReward();
}

TEST_F(DungeonGames, UseTheLowerLevelOfTwoFriends) {
  In(a, [] {
    PlayerData_Dungeon record;
    record.completedDungeonLevels = record.rewardedDungeonLevels = {{"D001", 1}};
    ChangeRecord(PlayerDataKey::dungeon, record);
  });
  Wait(1);
  PressInFirstDungeon("OnFriendMatchClicked");
  JoinRoomWithCode(OpenRoom());
  WaitUntil([&] { return AreBothIn("DungeonScene"); }, 10);
  const auto expectLowerLevel = [&] {
    for (World* world : worlds) EXPECT_EQ(In(*world, [] { return GetBattle().dungeon.level; }), 0);
  };
  expectLowerLevel();
  Wait(5);
  for (int i = 0; i < 40; ++i) services.GetRooms().Disconnect(i);
  WaitUntil([&] { return !AreBothIn("DungeonScene"); });
  WaitUntil([&] { return AreBothIn("DungeonScene"); });
  expectLowerLevel();
}

/// The friend leaves while the host is already loading the battle, so the host enters it alone. Afterwards,
/// the friend must still be able to join with the same code.
TEST_F(DungeonGames, KeepTheFriendRoomAfterALateCancellation) {
  PressInFirstDungeon("OnFriendMatchClicked");
  const std::string code = OpenRoom();
  JoinRoomWithCode(code);
  WaitUntil([&] { return In(a, [] { return RoomClient::Instance().IsLoadingScene(); }); }, 10);
  In(b, [] { Spotlight::sceneCommand()->GetCurrentPopup()->Close(); });
  WaitUntil([&] { return a.GetStage().SceneName() == "DungeonScene"; });
  WaitUntil([&] { return AreBothIn("MainScene"); }, 20);
  Wait(5);
  ASSERT_EQ(In(a, GetFrontPopupName), "MatchWithFriendPopup");
  EXPECT_EQ(In(a, [] { return CodeField().Text(); }), code);
  In(b, [] { MainScene::Instance()->OpenFriendMatchUI(GameMode::Dungeon, "D001", 0); });
  Wait(0.5f);
  JoinRoomWithCode(code);
  WaitUntil([&] { return AreBothIn("DungeonScene"); }, 10);
}

/// The host disconnects after the guest has entered the code. The guest must learn that the host is away.
TEST_F(DungeonGames, ShowTheGuestThatTheHostIsAway) {
  PressInFirstDungeon("OnFriendMatchClicked");
  JoinRoomWithCode(OpenRoom());
  WaitUntil([&] { return In(a, [] { return RoomClient::Instance().IsLoadingScene(); }); }, 10);
  In(a, [] { RoomClient::Instance().Disconnect(); });
  RunFrame();
  RunWithoutPlayerA(3);
  ASSERT_NE(In(b, GetFrontPopupName), "");
  EXPECT_TRUE(In(b, IsFriendAwayMessageShown));
}

/// The code stays valid while the host is away. The guest gets a message about this, and joins as soon as the
/// host is back.
TEST_F(DungeonGames, CanStartAfterTheHostWasAway) {
  for (const auto& [away, isNoticed] : {std::pair{2, true}, {40, true}, {18, false}}) {
    PressInFirstDungeon("OnFriendMatchClicked");
    const std::string code = OpenRoom();
    for (int i = 0; i < 40 && isNoticed; ++i) services.GetRooms().Disconnect(i);
    RunWithoutPlayerA(1);
    JoinRoomWithCode(code);
    RunWithoutPlayerA(away);
    EXPECT_TRUE(In(b, IsFriendAwayMessageShown));
    WaitUntil([&] { return AreBothIn("DungeonScene"); }, 15);
    Wait(1);
    for (World* world : worlds) In(*world, [] { GameScene::Instance()->LeaveGame(); });
    WaitUntil([&] { return AreBothIn("MainScene"); });
    Wait(3);
  }
}

TEST_F(DungeonGames, KeepTheirResultAfterADisconnect) {
  PressInFirstDungeon("OnQuickMatchClicked");
  Win();
  for (World* world : worlds)
    WaitUntil([&] { return In(*world, [] { return GameScene::Instance()->IsResultStage; }); });
  for (int i = 0; i < 20; ++i) services.GetRooms().Disconnect(i);
  Wait(5);
  EXPECT_TRUE(AreBothIn("DungeonScene"));
  ReturnToLobby();
}

}  // namespace
}  // namespace Viza
