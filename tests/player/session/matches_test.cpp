#include "engine/device/application.h"
#include "engine/json.h"
#include "engine/outcome.h"
#include "fixtures/two_sessions.h"
#include "player/backend/room_service_request.h"
#include "player/session/connection_problem.h"
#include "player/session/match_helper.h"
#include "player/session/player_properties.h"
#include "player/session/rejoin_info.h"
#include "rules/battles/handshake.h"
#include "rules/global_common.h"
#include "rules/title_data.h"
#include "texts/modes.h"
#include "texts/text_getter.h"

namespace Viza {
namespace {

class Matches : public TwoSessions {
 protected:
  bool Search(const Player& player, GameMode mode = GameMode::Battle, const std::string& dungeon = "") {
    return In(player, [&] {
      return player.session->QuickMatch(
          {.gameMode = mode, .dungeonId = dungeon, .owner = player.session, .afterFail = [&] {
             ++failures;
           }});
    });
  }
  /// As player A, opens a room for a friend. If `previousCode` is set, tries to open the room with this code
  /// again. Returns the room's code.
  std::string OpenRoom(GameMode mode = GameMode::Battle, const std::string& previousCode = {}) {
    std::string code;
    In(a, [&] {
      EXPECT_TRUE(a.session->FriendMatch(
          {.gameMode = mode, .owner = a.session, .afterFail = [&] { ++failures; }},
          {.create = true, .id = previousCode, .afterCreateRoomSuccess = [&](const std::string& id) {
             code = id;
           }}));
    });
    WaitUntil([&] { return !code.empty(); });
    return code;
  }
  void PlayAgainstFriend(const std::string& code) {
    In(b, [&] { b.session->FriendMatch({.owner = b.session}, {.id = code}); });
    WaitUntilBothAreIn("BattleScene");
  }
  /// Opens a friends' room and begins a battle in it. Then player A's program freezes, and player B returns
  /// to the lobby. The room stays closed, because A is still in the battle. Returns the room's code.
  std::string OpenRoomAndFreezeInBattle() {
    const std::string code = OpenRoom();
    PlayAgainstFriend(code);
    frozenWorld = std::move(a.world);
    ReturnToLobby({&b});
    return code;
  }
  static const RoomMember* OpponentOf(const Player& player) {
    return In(player, [] { return OnlineManager::GetOpponentPlayer(); });
  }
  /// Does what the title screen does after a reset.
  void ContinueFromTitleScreen(const Player& player) {
    In(player, [&] { player.session->StartOrResumeSession(); });
    WaitUntil([&] { return In(player, [&] { return player.session->isFullyReady(); }); });
    Rejoin(player);
  }
  void Rejoin(const Player& player) {
    In(player, [&] { player.session->TryToRejoin(player.session, [&] { ++failures; }); });
  }
  int failures = 0;
  std::unique_ptr<World> frozenWorld;
};

TEST_F(Matches, JoinTwoPlayersInEachGameMode) {
  const std::tuple<GameMode, const char*, const char*> cases[] = {
      {GameMode::Battle, "", "BattleScene"},
      {GameMode::Coop, "", "CoopScene"},
      {GameMode::Mirror, "", "MirrorScene"},
      {GameMode::Dungeon, "D001", "DungeonScene"}};
  for (const auto& [mode, dungeon, scene] : cases) {
    SCOPED_TRACE(scene);
    if (mode == GameMode::Mirror) PrepareMirrorGames();
    ASSERT_TRUE(Search(a, mode, dungeon) && Search(b, mode, dungeon));
    EXPECT_LT(WaitUntilBothAreIn(scene), 4);
    ASSERT_TRUE(OpponentOf(a) && OpponentOf(b));
    if (mode == GameMode::Mirror) {
      for (const char* tower : {"hand0_VizaType", "hand4_VizaType", "king0_KingType"})
        EXPECT_EQ(OpponentOf(a)->Properties().Get<int>(tower), OpponentOf(b)->Properties().Get<int>(tower));
    }
    ReturnToLobby();
  }
  EXPECT_EQ(failures, 0);
}

/// One client can't load the battle. The other must not stay in it alone.
TEST_F(Matches, EndForBothWhenOneCannotLoadTheBattle) {
  const std::tuple<const Player*, const Player*, GameMode> cases[] = {{&a, &b, GameMode::Battle},
                                                                      {&b, &a, GameMode::Coop}};
  for (const auto& [broken, other, mode] : cases) {
    SCOPED_TRACE(broken->device);
    const std::string scene = std::string(NameOf(mode)) + "Scene";
    failures = 0;
    In(*broken, [&] {
      AddTemplate("scenes/" + scene, "<Object component=\"Unheard\"/>");
      SetLogSink([](LogLevel, std::string_view) {});  // ignores the error about the unknown component
    });
    ASSERT_TRUE(Search(a, mode) && Search(b, mode));
    WaitUntil([&] { return failures == 1 && SceneOf(*other) == scene; });
    EXPECT_EQ(SceneOf(*broken), "MainScene");
    Wait(2);
    EXPECT_FALSE(In(*other, [] { return RoomClient::Instance().IsInRoom(); }))
        << "the other client should leave the room too";
    EXPECT_EQ(failures, 1) << "there should be no second attempt";
    In(*other, [] { World::Current().GetStage().LoadScene("MainScene"); });
    Wait(0.1);
  }
}

/// After nine days, the sessions have expired, and the clients' clocks are behind the server's. The players
/// must still find each other.
TEST_F(Matches, StartAfterTheClientWasOpenForDays) {
  now += 9 * 86'400'000LL;
  ASSERT_TRUE(Search(a) && Search(b));
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 8);
}

TEST_F(Matches, OpenAFriendRoomAfterDays) {
  now += 9 * 86'400'000LL;
  const std::string code = OpenRoom();
  EXPECT_FALSE(code.empty());
}

/// The server has newer title data than A's client. The client must load it before it plays.
TEST_F(Matches, UseTheNewestContent) {
  const auto content = [](const Player& player) {
    return In(player, [] { return TitleData::instance().HashCode(); });
  };
  const auto useOldTitleData = [this] {
    In(a, [] { TitleData::instance().Deserialize({{std::string(TitleDataKey::HashCode), "1"}}); });
  };
  useOldTitleData();
  ASSERT_TRUE(Search(a) && Search(b));
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 8);
  EXPECT_EQ(content(a), content(b));
  ReturnToLobby();
  useOldTitleData();
  EXPECT_FALSE(OpenRoom().empty());
  EXPECT_EQ(content(a), content(b));
}

/// B has been matched with A when A cancels. B must then find another opponent.
TEST_F(Matches, FindAnotherOpponentAfterACancellation) {
  Search(b);
  Wait(1);
  Search(a);
  Wait(0.1);
  In(a, [&] { a.session->CancelMatch(); });
  Wait(0.1);
  KillProgram(a);
  StartProgram(a, "device C");
  Search(a);
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 3);
}

/// A new search replaces the running one. The callbacks of the replaced search aren't called.
TEST_F(Matches, UseTheLastRequestedMode) {
  for (const double seconds : {0.0, 0.1, 0.2, 0.3, 1.0}) {
    SCOPED_TRACE(seconds);
    Search(a, GameMode::Battle);
    Wait(seconds);
    Search(a, GameMode::Coop);
    Search(b, GameMode::Coop);
    EXPECT_LT(WaitUntilBothAreIn("CoopScene"), 5);
    ReturnToLobby();
  }
  EXPECT_EQ(failures, 0);
}

/// Once the battle is loading, cancelling has no effect, because the opponent is loading it too.
/// `BattleLoading` shows the loading screen, so it must be raised while the lobby is still open.
TEST_F(Matches, CannotBeCancelledWhileTheBattleLoads) {
  std::string sceneBeforeBattle;
  a.session->BattleLoading.Add(a.session, [&](GameMode) { sceneBeforeBattle = SceneOf(a); });
  ASSERT_TRUE(Search(a) && Search(b));
  WaitUntil([&] { return In(a, [] { return RoomClient::Instance().IsLoadingScene(); }); });
  EXPECT_EQ(sceneBeforeBattle, "MainScene");
  In(a, [&] { a.session->CancelMatch(a.session, [&] { ++failures; }); });
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 1);
  EXPECT_EQ(failures, 0);
}

/// The connection is lost just before the battle's scene appears. The search must end without restarting the
/// session, because the scene handles the lost connection.
TEST_F(Matches, StopSearchingWhileTheBattleLoads) {
  ASSERT_TRUE(Search(a) && Search(b));
  WaitUntil([&] { return In(a, [] { return RoomClient::Instance().IsLoadingScene(); }); });
  for (int i = 0; i < 40; ++i) services.GetRooms().Disconnect(i);
  Wait(1);
  EXPECT_FALSE(a.session->IsJoining());
  EXPECT_FALSE(a.session->isReset);
}

/// The server can't save anything, so no opponent can join. The search must end, and sooner if the player is
/// already waiting in a room.
TEST_F(Matches, EndWhenTheServicesCanSaveNothing) {
  constexpr const char* kFullServerUrl = "http://full";
  In(a, [&] {
    AddWebHandler(kFullServerUrl,
                  [](const WebRequest&, const WebReplyCallback& reply) { reply(kStatusCannotSave, "{}"); });
  });
  const struct {
    bool isInRoom;
    double least, most;
  } cases[] = {{false, 15, 25}, {true, 0, 8}};
  for (const auto& [isInRoom, least, most] : cases) {
    SCOPED_TRACE(isInRoom);
    failures = 0;
    if (isInRoom) {
      Search(a);
      WaitUntil([&] { return In(a, [] { return RoomClient::Instance().IsInRoom(); }); });
    }
    const std::string usual =
        In(a, [&] { return std::exchange(GlobalCommon::roomServerEndpoint.Get(), kFullServerUrl); });
    if (!isInRoom) Search(a);
    const double seconds = WaitUntil([&] { return failures == 1; });
    EXPECT_TRUE(least <= seconds && seconds <= most) << seconds;
    EXPECT_FALSE(a.session->IsJoining());
    EXPECT_TRUE(a.session->search->failure == MatchFailure::ServerStorageFull);
    In(a, [&] { GlobalCommon::roomServerEndpoint = usual; });
  }
}

TEST_F(Matches, StartQuicklyAfterACancelledSearch) {
  for (const double seconds : {0.1, 0.5, 1.0}) {
    SCOPED_TRACE(seconds);
    ASSERT_TRUE(Search(a) && Search(b));
    Wait(seconds);
    In(a, [&] { a.session->CancelMatch(); });
    Wait(0.1);
    ASSERT_TRUE(Search(a));
    EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 6);
    ReturnToLobby();
  }
}

TEST_F(Matches, FindAFriendByTheCode) {
  const std::string code = OpenRoom();
  In(b, [&] {
    EXPECT_TRUE(
        b.session->FriendMatch({.owner = b.session, .afterFail = [&] { ++failures; }}, {.id = "WRONG"}));
  });
  WaitUntil([&] { return failures == 1; });
  In(b, [&] { EXPECT_TRUE(b.session->FriendMatch({.owner = b.session}, {.id = code})); });
  WaitUntil([&] { return In(b, [] { return RoomClient::Instance().IsInRoom(); }); });
  EXPECT_TRUE(b.session->IsWithFriend())
      << "the guest should know this early, because the battle may begin at any moment";
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 4);
}

TEST_F(Matches, ReopenTheRoomOfADisconnectedHost) {
  const std::string code = OpenRoom();
  for (int i = 0; i < 40; ++i) services.GetRooms().Disconnect(i);
  Wait(3);
  EXPECT_EQ(failures, 0);
  In(b, [&] { b.session->FriendMatch({.owner = b.session}, {.id = code}); });
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 8);
}

/// A friend joins the room and cancels. The host keeps waiting, because the friend may come back, or another
/// player may join with the room's code.
TEST_F(Matches, KeepWaitingWhenAFriendCancels) {
  const std::string code = OpenRoom();
  const auto join = [&] {
    In(b, [&] { b.session->FriendMatch({.owner = b.session}, {.id = code}); });
    WaitUntil([&] { return OpponentOf(a) != nullptr; });
  };
  for (const float seconds : {0.0f, 0.04f, 0.06f}) {  // during different steps of the handshake
    join();
    Wait(seconds);
    In(b, [&] { b.session->CancelMatch(); });
    Wait(2);
    EXPECT_EQ(failures, 0) << seconds;
    EXPECT_EQ(SceneOf(a), "MainScene") << seconds;
  }
  join();
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 4);
  EXPECT_EQ(failures, 0);
}

/// The session restarts while a player is waiting for a friend. The search must end.
TEST_F(Matches, EndWithTheirSession) {
  const std::string code = OpenRoom();
  In(a, [&] {
    a.session->LoadResetScene("");
    a.session->StartOrResumeSession();
  });
  EXPECT_LT(WaitUntil([&] { return In(a, [&] { return a.session->isFullyReady(); }); }), 1);
  EXPECT_FALSE(a.session->IsJoining());
  EXPECT_EQ(failures, 0) << "the callback belongs to the previous session";
}

/// The opponent has left, and the player is leaving the room to search again. If the session restarts at this
/// moment, the search must end.
TEST_F(Matches, EndWithTheSessionWhileChangingRooms) {
  const auto isInHandshake = [] {
    const Room* room = RoomClient::Instance().CurrentRoom();
    return room && PlayerProperties::GetInitLevel(*room->LocalMember()) == HandshakeRule::Level::Cleared;
  };
  const auto isLeaving = [] {
    const Room* room = RoomClient::Instance().CurrentRoom();
    return room && !room->Master();
  };
  const std::function<void()> ends[] = {[&] { a.session->LoadResetScene(""); },
                                        [&] { a.session->ChooseRegionAndRestart("usw", ""); }};
  for (const auto& end : ends) {
    In(a, [] { PlayerData::instance().player.nickname = "Ann"; });
    ASSERT_TRUE(Search(a) && Search(b));
    WaitUntil([&] { return In(a, isInHandshake); });
    In(b, [&] { b.session->CancelMatch(); });
    WaitUntil([&] { return In(a, isLeaving); });
    In(a, end);
    WaitUntil([&] { return a.session->isReset; });
    In(a, [&] { a.session->StartOrResumeSession(); });
    Wait(3);
    EXPECT_FALSE(a.session->IsJoining());
    EXPECT_TRUE(In(a, [&] { return a.session->isFullyReady(); }));
  }
}

/// The client closes the connection to change the region, and can't establish a new one for a while. It must
/// connect once that is possible again.
TEST_F(Matches, ReconnectAfterChangingTheRegion) {
  In(a, [&] {
    AddTemplate("scenes/Title", "<Object/>");  // in this scene, the client reconnects by itself
    a.session->resetScene = "Title";
    a.session->ChooseRegionAndRestart("usw", "");
  });
  WaitUntil([&] { return a.session->isReset; });
  Wait(0.1);
  In(a, [&] { a.session->StartOrResumeSession(); });
  for (int turn = 0; turn < 100; ++turn, RunFrame())
    for (int i = 0; i < 50; ++i) services.GetRooms().Disconnect(i);
  EXPECT_LT(WaitUntil([&] { return In(a, [&] { return a.session->isFullyReady(); }); }), 5);
}

/// On the title screen, the client reconnects after a lost connection. It must not do that if it closed the
/// connection itself to change the region.
TEST_F(Matches, RestartTheSessionAfterARegionChange) {
  In(a, [] {
    AddTemplate("scenes/Title", "<Object/>");
    World::Current().GetStage().LoadScene("Title");
  });
  Wait(0.1);
  In(a, [&] { a.session->ChooseRegionAndRestart("usw", ""); });
  EXPECT_LT(WaitUntil([&] { return a.session->isReset; }), 1);
}

TEST_F(Matches, ReportThatARoomIsTaken) {
  const std::string code = OpenRoom();
  In(b, [&] { b.session->FriendMatch({.owner = b.session}, {.id = code}); });
  WaitUntilBothAreIn("BattleScene");
  KillProgram(b);
  StartProgram(b, "device C");
  std::shared_ptr<MatchAsyncOperation> late;
  In(b, [&] { late = MatchHelper::instance()->JoinWithRoomId(GameMode::Battle, "", 0, code, 15); });
  EXPECT_LT(WaitUntil([&] { return !late->IsRunning(); }), 3);
  EXPECT_EQ(late->State, MatchAsyncOperation::Status::RoomFull);
}

/// A guest enters the code of a room that the host has left. The guest must see why they can't join, and must
/// not get into a room that the host has opened for another friend.
TEST_F(Matches, InformAGuestWhenTheHostHasLeft) {
  std::string code;
  const std::tuple<const char*, std::function<void()>, double, Texts::TextGetter> cases[] = {
      {"the host has cancelled", [&] { In(a, [&] { a.session->CancelMatch(); }); }, 3,
       Texts::friendIsGoneText},
      {"the host has played there",
       [&] {
         PlayAgainstFriend(code);
         ReturnToLobby();
       },
       3, Texts::friendIsGoneText},
      {"the host waits for another friend",
       [&] {
         In(a, [&] { a.session->CancelMatch(); });
         OpenRoom();
       },
       3, Texts::friendIsGoneText},
      {"the host has cancelled without a connection, and waits for another friend",
       [&] {
         In(a, [&] {
           RoomClient::Instance().Disconnect();
           a.session->CancelMatch();
         });
         OpenRoom();
       },
       3, Texts::friendIsGoneText},
      {"the host waits for another friend after the battle",
       [&] {
         PlayAgainstFriend(code);
         ReturnToLobby();
         OpenRoom();
       },
       3, Texts::friendIsGoneText},
      {"the host has lost the connection", [&] { KillProgram(a); }, 63, Texts::friendIsAwayText},
  };
  for (const auto& [what, leave, longest, words] : cases) {
    SCOPED_TRACE(what);
    code = OpenRoom();
    leave();
    Wait(1);
    std::shared_ptr<MatchAsyncOperation> guest;
    In(b, [&] { guest = MatchHelper::instance()->JoinWithRoomId(GameMode::Battle, "", 0, code, 15); });
    EXPECT_LT(WaitUntil([&] { return !guest->IsRunning(); }), longest);
    EXPECT_EQ(guest->State, MatchAsyncOperation::Status::JoinFailed);
    In(b, [&] { EXPECT_EQ(MatchProblemText(""), words()); });
  }
  In(b, [&] {
    EXPECT_NE(MatchProblemText("his deck"), "his deck");
    PlayerData::instance().decks[0].Dices.pop_back();
    EXPECT_FALSE(b.session->FriendMatch({}, {.create = true}));
    EXPECT_EQ(MatchProblemText("his deck"), "his deck") << "the problem belonged to another match";
  });
}

/// The host's game has lost the connection and was restarted. The guest must keep waiting. If the host opens
/// the room again, the guest joins it. If the host starts another search, the guest's attempt fails.
TEST_F(Matches, LetGuestsWaitForADisconnectedHost) {
  std::string code;
  const auto lose = [&] {
    code = OpenRoom();
    In(a, [&] {
      a.session->search->End();
      RoomClient::Instance().Disconnect();
    });
    std::shared_ptr<MatchAsyncOperation> guest;
    In(b, [&] { guest = MatchHelper::instance()->JoinWithRoomId(GameMode::Battle, "", 0, code, 15); });
    Wait(3);
    EXPECT_TRUE(guest->IsRunning());
    return guest;
  };
  auto guest = lose();
  Search(a);
  EXPECT_LT(WaitUntil([&] { return !guest->IsRunning(); }), 3);
  In(b, [] { EXPECT_EQ(MatchProblemText(""), Texts::friendIsGoneText()); });
  guest = lose();
  EXPECT_EQ(OpenRoom(GameMode::Battle, code), code);
  WaitUntilBothAreIn("BattleScene");
  EXPECT_EQ(guest->State, MatchAsyncOperation::Status::Completed);
}

TEST_F(Matches, CreateANewCodeIfTheOldOneIsUnknown) {
  const std::string code = OpenRoom(GameMode::Battle, "lost");
  EXPECT_TRUE(code.size() == 4 && code != "lost") << code;
}

/// During a battle, the player opens the game a second time. The second window takes over the battle. The
/// first one is still running, but must not take the battle back.
TEST_F(Matches, ContinueInTheNewerOfTwoWindows) {
  ASSERT_TRUE(Search(a) && Search(b));
  WaitUntilBothAreIn("BattleScene");
  const std::unique_ptr<World> older = std::move(b.world);
  const OnlineManager* session = b.session;
  StartProgram(b, "device B");
  Rejoin(b);
  for (int i = 0; i < 250; ++i) {
    RunFrame();
    older->RunFrame(0.02f);
  }
  EXPECT_EQ(SceneOf(b), "BattleScene");
  EXPECT_TRUE(OpponentOf(a));
  EXPECT_TRUE(session->isAccountUsedElsewhere);
  EXPECT_TRUE(session->loadingState() == LoadingStates::Initializing)
      << "the older window should wait for the player's decision";
  EXPECT_EQ(failures, 0);
}

TEST_F(Matches, LimitAttemptsToJoinAClosedRoom) {
  const std::string code = OpenRoomAndFreezeInBattle();
  In(b, [&] {
    b.session->FriendMatch({.owner = b.session, .afterFail = [&] { ++failures; }},
                           {.id = code, .failRetryCount = 2});
  });
  const double seconds = WaitUntil([&] { return failures == 1; });
  EXPECT_TRUE(seconds > 4.5 && seconds < 5.5)
      << seconds << " s; expected three attempts with a pause after each";
}

/// A guest who is joining loses the connection, for example while using another program for a moment. The
/// attempt continues if the client can connect again.
TEST_F(Matches, SurviveAShortDisconnectionOfTheGuest) {
  const std::string code = OpenRoomAndFreezeInBattle();
  std::shared_ptr<MatchAsyncOperation> join;
  In(b, [&] { join = MatchHelper::instance()->JoinWithRoomId(GameMode::Battle, "", 0, code, 15); });
  Wait(2);
  const auto cut = [&] { In(b, [] { RoomClient::Instance().Disconnect(); }); };
  cut();
  Wait(2);
  EXPECT_TRUE(join->IsRunning());
  EXPECT_TRUE(In(b, [&] { return b.session->isFullyReady(); }));
  In(b, [] { RoomClient::Instance().SetConnectionFactory([] { return nullptr; }); });
  cut();
  EXPECT_LT(WaitUntil([&] { return !join->IsRunning(); }), 20);
  EXPECT_EQ(join->State, MatchAsyncOperation::Status::NetworkFailed);
}

TEST_F(Matches, AreNotEndedByAnOldJoinAttempt) {
  const std::string code = OpenRoomAndFreezeInBattle();
  In(b, [&] { MatchHelper::instance()->JoinWithRoomId(GameMode::Battle, "", 0, code, 15); });
  Wait(2);
  In(b, [&] {
    b.session->LoadResetScene("");
    b.session->StartOrResumeSession();
  });
  WaitUntil([&] { return In(b, [&] { return b.session->isFullyReady(); }); });
  In(b, [] {
    PlayerData::instance().player.nickname = "Bo";
    RoomClient::Instance().SetConnectionFactory([] { return nullptr; });
  });
  Search(b);
  WaitUntil([&] { return In(b, [&] { return b.session->HasSearchLostConnection(); }); });
  Wait(1);
  EXPECT_TRUE(b.session->IsJoining()) << "the guest of the previous session must not end the new search";
}

/// A player who has played too few games gets no room for a mirror duel, although they have a ticket. This
/// discourages players from creating accounts only to lose against a friend.
TEST_F(Matches, RequireEarlierGamesInMirrorMode) {
  In(a, [] { PrepareMirrorGame([] {}, GamesNeededToUnlock(SealedContentsTypes::QuorinModeClassic) - 1); });
  Wait(0.1);
  Search(a, GameMode::Mirror);
  Wait(5);
  EXPECT_FALSE(In(a, [] { return RoomClient::Instance().IsInRoom(); }));
  In(a, [] { PrepareMirrorGame([] {}); });
  WaitUntil([&] { return In(a, [] { return RoomClient::Instance().IsInRoom(); }); });
}

/// The master tries to remove the deck before the other player has read it.
TEST_F(Matches, KeepTheMirrorDeckUntilTheBattleOpens) {
  PrepareMirrorGames();
  Search(a, GameMode::Mirror);
  WaitUntil([&] { return In(a, [] { return RoomClient::Instance().IsInRoom(); }); });
  const std::string room = In(a, [] { return RoomClient::Instance().CurrentRoom()->Name(); });
  In(a, [] { RoomClient::Instance().CurrentRoom()->SetProperties({{"gmi", RoomValue()}}); });
  Search(b, GameMode::Mirror);
  WaitUntilBothAreIn("MirrorScene");
  EXPECT_EQ(In(b, [] { return RoomClient::Instance().CurrentRoom()->Name(); }), room);
}

TEST_F(Matches, MarkTheJoinerOfASharedGame) {
  const std::string code = OpenRoom(GameMode::Coop);
  std::shared_ptr<MatchAsyncOperation> join;
  In(b, [&] {
    MatchHelper::SetSharedGameJoiner();
    join = MatchHelper::instance()->JoinWithRoomId(GameMode::Coop, "", 0, code, 2);
  });
  WaitUntilBothAreIn("CoopScene");
  Wait(0.1);
  EXPECT_EQ(join->State, MatchAsyncOperation::Status::Completed);
  EXPECT_EQ(OpponentOf(a)->Properties().Get<int>("isSharedGameJoiner"), 1);
  EXPECT_EQ(OpponentOf(b)->Properties().Get<int>("isSharedGameJoiner", -1), 0);
  EXPECT_FALSE(In(b, [] { return *MatchHelper::IsSharedGameJoiner; }))
      << "this should only apply to one game";
}

TEST_F(Matches, AllowRejoiningAfterACrash) {
  Search(a), Search(b);
  WaitUntilBothAreIn("BattleScene");
  const std::string room = In(b, [] { return RoomClient::Instance().CurrentRoom()->Name(); });
  KillProgram(b);
  WaitUntil([&] { return !OpponentOf(a); });
  StartProgram(b, "device B");
  GetRejoinRoom kept;
  In(b, [&] {
    const GetRejoinRoom::RequestParam request{"another region", Application::current->version};
    SendDetachedRequest(MakeRoomServiceRequest("/getrejoinroom", WriteJson(request), 5),
                        [&](const WebReply& reply) { kept = ReadJson<GetRejoinRoom>(reply.body).value(); });
  });
  Wait(0.1);
  EXPECT_EQ(kept.data.roomName, room) << "the server should know the room too";
  Rejoin(b);
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 2);
  EXPECT_TRUE(OpponentOf(a));
  EXPECT_EQ(In(b, [] { return RoomClient::Instance().CurrentRoom()->Name(); }), room);

  In(a, [&] { a.session->Leave(a.session, {}, false); });
  In(b, [&] { b.session->Leave(b.session, {}, false); });
  Wait(0.2);
  Rejoin(b);
  Wait(0.1);
  EXPECT_EQ(failures, 1) << "there is no battle to return to";
  In(b, [&] {
    RejoinInfo::Room = "kr-1-GB-gone";
    b.session->TryToRejoin(b.session, [&] { ++failures; });
  });
  EXPECT_LT(WaitUntil([&] { return failures == 2; }), 0.2) << "there should be no second attempt";
}

/// The session restarts while the client is returning to the battle. After the restart, the client must still
/// be able to return.
TEST_F(Matches, AllowRejoiningAfterASessionRestart) {
  Search(a), Search(b);
  WaitUntilBothAreIn("BattleScene");
  for (const double seconds : {0.02, 0.06, 0.1}) {
    SCOPED_TRACE(seconds);
    KillProgram(b);
    Wait(1);
    StartProgram(b, "device B");
    In(b, [&] {
      RoomClient::Instance().simulatedLag = {.delayMilliseconds = 40};
      b.session->TryToRejoin(b.session, [&] { ++failures; });
    });
    Wait(seconds);
    In(b, [&] { b.session->LoadResetScene(""); });
    ContinueFromTitleScreen(b);
    EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 3);
    EXPECT_EQ(failures, 0);
  }
}

/// The session restarts between two attempts to rejoin. No attempt may be made without a connection, because
/// it would give up the player's place.
TEST_F(Matches, AllowRejoiningAfterARestartBetweenAttempts) {
  Search(a), Search(b);
  WaitUntilBothAreIn("BattleScene");
  KillProgram(b);
  Wait(1);
  StartProgram(b, "device B");
  Rejoin(b);
  In(b, [&] {
    b.session->OnJoinRoomFailed(RoomFailure::StillActive, "");
    b.session->LoadResetScene("");
  });
  Wait(1);  // stands for the title screen's check for a newer version
  ContinueFromTitleScreen(b);
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 3);
  EXPECT_EQ(failures, 0);
}

/// Both players lose the connection while B returns to the battle from the lobby. B's client must restart the
/// session, although B is neither in the battle's scene nor searching.
TEST_F(Matches, AllowRejoiningAfterALostConnection) {
  Search(a), Search(b);
  WaitUntilBothAreIn("BattleScene");
  for (const bool isLetIn : {false, true}) {
    SCOPED_TRACE(isLetIn);
    KillProgram(b);
    Wait(1);
    StartProgram(b, "device B");
    Rejoin(b);
    if (isLetIn) WaitUntil([&] { return In(b, [] { return RoomClient::Instance().IsInRoom(); }); });
    EXPECT_EQ(SceneOf(b), "MainScene");
    for (int i = 0; i < 40; ++i) services.GetRooms().Disconnect(i);
    WaitUntil([&] { return a.session->isReset && b.session->isReset; });
    ContinueFromTitleScreen(a);
    ContinueFromTitleScreen(b);
    EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 3);
    EXPECT_EQ(failures, 0);
  }
}

TEST_F(Matches, EndWhenTheyAreCancelled) {
  int left = 0;
  const auto cancel = [&](const Player& player) {
    In(player, [&] { player.session->CancelMatch(player.session, [&] { ++left; }); });
  };
  cancel(a);
  EXPECT_EQ(left, 0) << "there was no search to cancel";
  for (const double after : {0.0, 0.1, 0.14, 0.18, 0.22, 0.26, 0.3, 1.0, 5.0}) {
    Search(a);
    Wait(after);
    cancel(a);
    WaitUntil([&] { return left == 1; });
    left = 0;
    Wait(1);
    EXPECT_FALSE(In(a, [] { return RoomClient::Instance().IsInRoom(); })) << after;
  }
  Search(a);
  Wait(1);
  cancel(a);
  for (int i = 0; i < 40; ++i) services.GetRooms().Disconnect(i);
  EXPECT_LT(WaitUntil([&] { return left == 1; }), 0.1)
      << "a lost connection should count as leaving the room";
  Search(b);
  Wait(3);
  EXPECT_EQ(SceneOf(b), "MainScene") << "there is no opponent yet";
  Search(a);
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 8);
}

/// If two players wait in different rooms, the server sends one of them to the other's room. That player must
/// go there at once, because a bot may come soon.
TEST_F(Matches, JoinPlayersWhoWaitInTwoRooms) {
  const auto request = [&](const std::string& path, const std::string& ticket, const std::string& body) {
    return services.GetServices().Handle({path, ticket, body}, 1'700'000'000 + now / 1'000).body;
  };
  const auto login =
      FromJson<LoginResult>(ReadJson<AccountReply>(request("/account/LoginWithCustomID", "",
                                                           R"({"CreateAccount":true,"CustomId":"c"})"))
                                ->data);
  Search(a);
  Wait(1);
  // A third player is sent to A's room, but cancels. Meanwhile, B has to wait in another one.
  request(
      "/rooms/getroomname", login->SessionTicket,
      WriteJson(RoomNameInfo::RequestParam{
          .uid = login->PlayFabId, .mode = "Battle", .region = "asia", .appVersion = In(a, [] {
                                                                         return Application::current->version;
                                                                       })}));
  Search(b);
  Wait(1);
  request("/rooms/cancelmatch", login->SessionTicket,
          WriteJson(CancelledMatch::RequestParam{login->PlayFabId, ""}));
  EXPECT_NE(In(a, [] { return RoomClient::Instance().CurrentRoom()->Name(); }),
            In(b, [] { return RoomClient::Instance().CurrentRoom()->Name(); }));
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 5);
}

/// The server may have been restarted, or has had no contact with A for a while.
TEST_F(Matches, SearchAgainWhenTheServerHasForgottenTheSearch) {
  Search(a);
  Wait(1);
  In(a, [] {
    const CancelledMatch::RequestParam cancellation{PlayFabAuthService::PlayFabId, ""};
    SendDetachedRequest(MakeRoomServiceRequest("/cancelmatch", WriteJson(cancellation), 5),
                        [](const WebReply&) {});
  });
  Wait(0.1);
  Search(b);
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 10);
}

TEST_F(Matches, KeepSearchingWhenTheOpponentLeaves) {
  Search(a), Search(b);
  WaitUntil([&] { return OpponentOf(a) && OpponentOf(b); });
  KillProgram(b);
  Wait(1);
  StartProgram(b, "device C");
  Search(b);
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 20);
}

TEST_F(Matches, EndForABannedPlayer) {
  const std::string id = In(b, [] { return *PlayFabAuthService::PlayFabId; });
  const auto isConnected = [](const Player& player) {
    return In(player, [] { return RoomClient::Instance().IsConnected(); });
  };
  ASSERT_TRUE(Search(a) && Search(b));
  WaitUntilBothAreIn("BattleScene");
  services.Ban(id, "cheating", kPermanentBan);
  const auto isAlone = [&] {
    return In(a, [] { return RoomClient::Instance().CurrentRoom()->Members().size() == 1; });
  };
  EXPECT_LT(WaitUntil([&] { return !isConnected(b) && isAlone(); }), 1) << "the opponent should win at once";
  Wait(5);
  EXPECT_TRUE(isConnected(a));
  EXPECT_FALSE(isConnected(b));
  services.Ban(id, "", "");
  ContinueFromTitleScreen(b);
}

TEST_F(Matches, NeedADeckAndAName) {
  In(a, [&] {
    PlayerData& data = PlayerData::instance();
    data.player.nickname = "A";
    EXPECT_FALSE(a.session->QuickMatch({}));
    data.player.nickname = "Ann";
    data.decks[0].Dices[1] = data.decks[0].Dices[0];
    EXPECT_FALSE(a.session->QuickMatch({}));
    EXPECT_FALSE(a.session->FriendMatch({}, {.create = true}));
  });
  EXPECT_FALSE(a.session->IsJoining());
}

TEST_F(Matches, StartDespiteAShortOutage) {
  Search(a);
  Wait(0.06);
  for (int i = 0; i < 20; ++i) services.GetRooms().Disconnect(i);
  Search(b);
  EXPECT_LT(WaitUntilBothAreIn("BattleScene"), 20);
}

}  // namespace
}  // namespace Viza
