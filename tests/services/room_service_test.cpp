#include "services/rooms/room_service.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/format.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/string_utils.h"
#include "engine/world.h"
#include "fixtures/test_room_host.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/battles/game_state_info.h"
#include "rules/battles/handshake.h"
#include "rules/battles/property_info.h"
#include "rules/constants/bots.h"
#include "rules/towers/tower_records.h"

namespace Viza {
namespace {

/// Players who send messages to the room service without a client.
class RoomServiceTest : public testing::Test, public TestRoomHost {
 protected:
  template <class Kind>
  void Send(int connection, const Kind& request) {
    if constexpr (std::is_same_v<Kind, ToServer::EnterRoom>) rooms[connection] = request.name;
    Bytes message;
    WriteRoomMessage<ToServer::Any>(request, message);
    service.Receive(connection, message, now);
  }
  void SignInAndEnter(int connection, EnterMode how, const char* room = kRoom) {
    users[connection] = "player " + std::to_string(connection);
    Send(connection, ToServer::Hello{users[connection], "token"});
    Send(connection, ToServer::EnterRoom{how, room, {}});
  }
  void EnterBothPlayers() {
    SignInAndEnter(1, EnterMode::Create);
    SignInAndEnter(2, EnterMode::Join);
  }
  /// Returns what the client writes in this step of the handshake with another one.
  RoomTable MakeStep(int connection, int step, int other = 1) {
    if (step == 5) return {{"ready", 1}};
    if (step == 2 || step == 4)
      return {{"initLevel", HandshakeRule::MakeInitLevelText(HashOf(rooms.at(connection)), step / 2)}};
    RoomTable profile;
    if (step == 1) {
      for (const auto& [name, row] : GetMemberPropertyInfos())
        if (row.handshake >= Handshake::AwaitRemoval) profile.entries.push_back({name, {}});
      return profile;
    }
    for (const auto& [name, row] : GetMemberPropertyInfos())
      if (row.handshake == Handshake::AwaitStartValue || row.handshake == Handshake::AwaitAnyValue)
        profile.entries.push_back({name, row.startValue.IsNull() ? RoomValue(1) : row.startValue});
    profile.Set("nickName", "Ann");
    profile.Set("userIds", RoomTexts{users.at(connection), users.at(other)});
    return profile;
  }
  void TakeStep(int connection, int step, int other) {
    Send(connection,
         ToServer::WriteProperties{actors.at(connection), false, MakeStep(connection, step, other)});
  }
  void TakeStep(int connection, int step) { TakeStep(connection, step, 3 - connection); }
  /// The players take the steps of the handshake, and the first one, the master, opens the battle.
  void StartLoading(int master = 1, int guest = 2) {
    for (int step = 1; step < 5; ++step) TakeStep(master, step, guest), TakeStep(guest, step, master);
    const std::string scene(GameModeHelper::GetBattleScene(RoomName::Parse(rooms.at(master)).mode));
    Send(master, ToServer::WriteProperties{0, false, {{"masterScene", scene}}});
  }
  void StartBattle(int master = 1, int guest = 2) {
    StartLoading(master, guest);
    for (const int player : {master, guest}) TakeStep(player, 5);
  }
  /// Ends the battle: player 1 reports their own defeat.
  void ReportDefeat() {
    Send(1, ToServer::WriteProperties{0, true, {{"result", RoomTable{{"loser", "player 1"}}}}});
  }
  void Wait(std::int64_t milliseconds) {
    for (const std::int64_t end = now + milliseconds; now < end;) service.Step(now += 100);
  }
  /// Returns whether a player has received a message of this kind since the last call.
  template <class Kind>
  bool ClearMessagesAndCheckFor(int connection) {
    const auto isOfKind = [](const ToClient::Any& message) { return std::holds_alternative<Kind>(message); };
    return std::ranges::any_of(std::exchange(receivedMessages[connection], {}), isOfKind);
  }

  /// Returns the lowest number that the player may give to an object in the room.
  std::uint32_t GetFirstObjectNumber(int connection) {
    for (const ToClient::Any& message : receivedMessages[connection])
      if (const auto* entered = std::get_if<ToClient::Entered>(&message)) return entered->firstNumber;
    return 0;
  }

  void StoreMessages(int connection, const Bytes& joined) {
    EXPECT_LE(joined.size(), kMaxRoomMessageBytes) << "the network library drops longer messages";
    for (std::span<const std::uint8_t> unread = joined; !unread.empty();) {
      ToClient::Any& received = receivedMessages[connection].emplace_back();
      EXPECT_TRUE(ReadNextRoomMessage(unread, received));
      if (const auto* entered = std::get_if<ToClient::Entered>(&received))
        actors[connection] = entered->actor;
    }
  }

  // ---- What the room service reports
  std::int64_t GetMillisecondsSinceMatch(const std::string&) override {
    return matchedAt == 0 ? 0 : now - matchedAt;
  }
  void OnLeftBeforeBattle(const std::string&, const std::string& user) override {
    leavingUsers.push_back(user);
  }
  void OnBattleDelayed(const std::string&, const std::string& user) override {
    delayingUsers.push_back(user);
  }
  void OnRoomClosed(const std::string&, const std::vector<std::string>&) override { ++closedRooms; }
  void OnBattleStarted(const std::string&, const std::vector<std::string>&) override { ++startedBattles; }
  bool SaveResult(RoomResult& result) override {
    if (isDiskFull || result.room == unsavedRoom) return false;
    for (const RoomPlayer& player : {result.winner, result.loser})
      playedMilliseconds.emplace(player.user, player.playedMilliseconds);
    outcome = result.winner.user + (result.values.Get<bool>("isDraw") ? " = " : " > ") + result.loser.user;
    if (result.values.Get<bool>("isSurrender")) outcome += ", who gives up";
    if (result.values.Get<bool>("loserInactive")) outcome += ", who is away";
    duration = result.values.Get<int>("duration");
    values = result.values;
    return true;
  }

  static constexpr const char* kRoom = "kr-1-GB-7";
  std::int64_t now = 1'000;
  int startedBattles = 0, closedRooms = 0;
  std::multimap<std::string, std::int64_t> playedMilliseconds;
  std::string outcome;         // how the last battle ended, such as "player 1 > player 2"
  int duration = 0;            // duration of the last battle, in seconds
  RoomTable values;            // values in the result of the last battle
  std::int64_t matchedAt = 0;  // when player 2 was sent to the room; 0: at the time of entering
  std::vector<std::string> delayingUsers, leavingUsers;
  bool isDiskFull = false;
  std::string unsavedRoom;  // name of a room whose result can't be saved
  // Of each connection: all messages received, and the user's id, the room and the number there
  std::map<int, std::vector<ToClient::Any>> receivedMessages;
  std::map<int, std::string> users, rooms;
  std::map<int, int> actors;
  RoomService service{
      *this, [this](int connection, const Bytes& message, Delivery) { StoreMessages(connection, message); }};
};

TEST_F(RoomServiceTest, MeasuresThePlayingTimeOfEachPlayer) {
  SignInAndEnter(1, EnterMode::Create);
  now += 100'000;  // player 1 is alone in the room
  ReportDefeat();
  SignInAndEnter(2, EnterMode::Join);
  now += 10'000;
  StartBattle();
  now += 5'000;
  service.OnConnectionLost(2, now);
  now += 1'000;
  SignInAndEnter(2, EnterMode::Rejoin);
  now += 2'000;
  service.OnConnectionLost(2, now);
  now += 4'000;
  SignInAndEnter(2, EnterMode::Create, "kr-1-GB-8");  // player 2 gives up their place in the first room
  ReportDefeat();
  EXPECT_EQ(playedMilliseconds, (decltype(playedMilliseconds){{"player 1", 12'000}, {"player 2", 7'000}}));
}

/// The master reports pauses. The room subtracts a pause from the battle's duration only if it is plausible.
/// The pause must follow a change of the master.
TEST_F(RoomServiceTest, SubtractsValidPausesFromTheDuration) {
  const struct {
    const char* what;
    bool isMasterLost;
    // Start of the reported pause, relative to the time of the report, and its length; in milliseconds
    int since, total;
    int duration;
    int reason = 20;
  } cases[] = {{"the other player becomes master", true, 0, 3'000, 9},
               {"no player was away", false, 0, 3'000, 12},
               {"the reported start is too early", true, -10'000, 3'000, 12},
               {"the reported length is too long", true, 0, 10'000, 12},
               {"the reported start is in the future", true, 4'000, 3'000, 9},
               {"the reported length is negative", true, 0, -60'000, 12},
               {"the pause has another reason", true, 0, 3'000, 12, 1}};
  for (const auto& [what, isMasterLost, since, total, expected, reason] : cases) {
    SCOPED_TRACE(what);
    EnterBothPlayers();
    StartBattle();
    now += 5'000;
    if (isMasterLost) service.OnConnectionLost(1, now);
    int begin = kRoomClockStart + 5'000 + since;
    const auto reportPause = [&](bool isPaused, int milliseconds) {
      const RoomTable pause{{"value", isPaused}, {"rs", reason}, {"psst", begin}, {"pt", milliseconds}};
      Send(isMasterLost ? 2 : 1, ToServer::WriteProperties{0, false, {{"pause", pause}}});
    };
    reportPause(true, 0);
    now += 3'000;
    reportPause(false, total);
    begin = kRoomClockStart + 8'000;
    reportPause(true, total);  // another pause under the same master
    now += 4'000;
    reportPause(false, total + 4'000);
    if (isMasterLost) SignInAndEnter(1, EnterMode::Rejoin);
    ReportDefeat();
    EXPECT_EQ(duration, expected);
    for (const int player : {1, 2}) Send(player, ToServer::LeaveRoom{});
  }
}

TEST_F(RoomServiceTest, BeginsABattleWhenBothPlayersAreReady) {
  EnterBothPlayers();
  StartLoading();
  TakeStep(1, 5);
  Wait(10'000);
  EXPECT_EQ(startedBattles, 0);
  TakeStep(2, 5);
  EXPECT_EQ(startedBattles, 1);
  service.OnConnectionLost(2, now);
  EXPECT_EQ(service.FindReservedRoom("player 2"), kRoom);
  Wait(60'000);
  EXPECT_FALSE(ClearMessagesAndCheckFor<ToClient::Left>(1)) << "the other player should stay in the battle";
  SignInAndEnter(2, EnterMode::Rejoin);
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Entered>(2));
  EXPECT_EQ(startedBattles, 1);
}

/// If the guest doesn't reach the battle, the room removes both players. The guest can't return to a battle
/// that has never begun.
TEST_F(RoomServiceTest, RemovesBothPlayersIfABattleCannotBegin) {
  const std::pair<const char*, std::function<void()>> interruptions[] = {
      {"the guest loses the connection", [&] { service.OnConnectionLost(2, now); }},
      {"the guest leaves", [&] { Send(2, ToServer::LeaveRoom{}); }},
      {"the guest never arrives", [&] { Wait(21'000); }}};
  for (const auto& [what, interrupt] : interruptions) {
    SCOPED_TRACE(what);
    EnterBothPlayers();
    StartLoading();
    TakeStep(1, 5);
    EXPECT_FALSE(ClearMessagesAndCheckFor<ToClient::Left>(1));
    interrupt();
    EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Left>(1));
    service.OnConnectionLost(2, now);
    EXPECT_EQ(service.FindReservedRoom("player 2"), "");
    SignInAndEnter(2, EnterMode::Rejoin);
    EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::NotEntered>(2));
  }
  EXPECT_EQ(startedBattles, 0);
}

TEST_F(RoomServiceTest, ResetsReadinessWhenAPlayerReturns) {
  EnterBothPlayers();
  for (int step = 1; step < 5; ++step)
    for (const int player : {1, 2}) TakeStep(player, step);
  service.OnConnectionLost(2, now);
  SignInAndEnter(2, EnterMode::Join);
  Send(1, ToServer::WriteProperties{0, false, {{"masterScene", "BattleScene"}}});
  TakeStep(1, 5);
  EXPECT_EQ(startedBattles, 0);
  StartBattle();
  EXPECT_EQ(startedBattles, 1);
}

/// The owner of a friends' room keeps their place when their connection is lost. A guest's place can be
/// taken.
TEST_F(RoomServiceTest, KeepsTheOwnersPlaceInAFriendsRoom) {
  constexpr auto kFriendsRoom = "kr-1-GBWF-k7wq";
  SignInAndEnter(1, EnterMode::Create, kFriendsRoom);
  SignInAndEnter(2, EnterMode::Join, kFriendsRoom);
  service.OnConnectionLost(1, now);
  SignInAndEnter(3, EnterMode::Join, kFriendsRoom);
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::NotEntered>(3));
  SignInAndEnter(1, EnterMode::JoinOrCreate, kFriendsRoom);
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Entered>(1));
  service.OnConnectionLost(2, now);
  SignInAndEnter(3, EnterMode::Join, kFriendsRoom);
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Entered>(3));
}

TEST_F(RoomServiceTest, FreesThePlaceOfAPlayerLostBeforeABattle) {
  EnterBothPlayers();
  service.OnConnectionLost(2, now);
  EXPECT_EQ(leavingUsers, std::vector<std::string>{"player 2"});
  SignInAndEnter(3, EnterMode::Join);
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Entered>(3));
  StartBattle(1, 3);
  EXPECT_EQ(startedBattles, 1);
}

/// A master who lets the battle stand still is replaced, because they could trap the opponent. The room marks
/// this player with `heldUp`, which the player can't remove.
TEST_F(RoomServiceTest, ReplacesAMasterThatStallsTheBattle) {
  const auto hasGuestReceived = [this](const char* what) {
    return std::ranges::any_of(std::exchange(receivedMessages[2], {}), [&](const ToClient::Any& message) {
      const auto* changed = std::get_if<ToClient::PropertiesChanged>(&message);
      return changed && changed->target == 1 && changed->change.Find(what);
    });
  };
  EnterBothPlayers();
  StartBattle();
  for (const char* phase : {R"({"gameState":1})", R"({"gameState":2})"})
    Send(1, ToServer::WriteProperties{0, false, {{"gsi", phase}}});
  Wait(12'000);
  now += 60'000;  // the server's machine was asleep
  Wait(500);
  EXPECT_FALSE(ClearMessagesAndCheckFor<ToClient::MasterChanged>(2));
  Wait(2'000);
  EXPECT_TRUE(hasGuestReceived("heldUp"));
  Send(1, ToServer::WriteProperties{1, false, {{"heldUp", {}}}});
  Send(1, ToServer::GiveMaster{1});
  EXPECT_FALSE(hasGuestReceived("heldUp"));
  Wait(12'000);
  EXPECT_FALSE(ClearMessagesAndCheckFor<ToClient::MasterChanged>(2))
      << "the new master should get the full time";
  ReportDefeat();
  Wait(100'000);
  EXPECT_FALSE(ClearMessagesAndCheckFor<ToClient::MasterChanged>(2)) << "the battle is over";
}

TEST_F(RoomServiceTest, DoesNotBlameTheMasterForAnEmptyRoom) {
  EnterBothPlayers();
  StartBattle();
  for (const int player : {2, 1}) service.OnConnectionLost(player, now);
  Wait(60'000);
  for (const int player : {1, 2}) SignInAndEnter(player, EnterMode::Rejoin);
  Wait(5'000);
  EXPECT_FALSE(ClearMessagesAndCheckFor<ToClient::MasterChanged>(2));
  Wait(10'000);
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::MasterChanged>(2));
}

/// If a fight lasts too long, the other player becomes master. The old master may be keeping the monsters
/// from arriving.
TEST_F(RoomServiceTest, SwitchesTheMasterDuringALongFight) {
  EnterBothPlayers();
  StartBattle();
  auto fight = [this, number = GetFirstObjectNumber(1)](int seconds) mutable {
    for (int i = 0; i < seconds; ++i) {
      Send(1, ToServer::Instantiate{.number = ++number, .path = "Enemy/Normal"});
      Wait(1'000);
    }
  };
  fight(1);
  for (const char* phase : {R"({"gameState":1})", R"({"gameState":4,"currentStateProgress":2})"})
    Send(1, ToServer::WriteProperties{0, false, {{"gsi", phase}}});
  receivedMessages.clear();
  fight(60);
  now += 60'000;  // the server's machine was asleep
  fight(58);
  EXPECT_FALSE(ClearMessagesAndCheckFor<ToClient::MasterChanged>(2));
  fight(4);
  const auto isPropertyChange = [](const ToClient::Any& message) {
    return std::holds_alternative<ToClient::PropertiesChanged>(message);
  };
  EXPECT_TRUE(std::ranges::none_of(receivedMessages[2], isPropertyChange))
      << "the long fight may be genuine, so there must be no accusation";
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::MasterChanged>(2));
}

/// A manipulated guest must not prevent the master from creating monsters.
TEST_F(RoomServiceTest, AGuestCannotFillTheRoom) {
  EnterBothPlayers();
  StartBattle();
  const std::uint32_t ofMaster = GetFirstObjectNumber(1), ofGuest = GetFirstObjectNumber(2);
  for (std::uint32_t i = 0; i < 1'100; ++i) Send(2, ToServer::Instantiate{ofGuest + i, 0, "x", {}});
  receivedMessages.clear();
  Send(1, ToServer::Instantiate{ofMaster, 0, "Enemy/Normal", {}});
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Instantiated>(2));
}

/// The server joins them into large messages.
TEST_F(RoomServiceTest, AReturningPlayerGetsAllObjectsAndEvents) {
  EnterBothPlayers();
  StartBattle();
  const std::uint32_t first = GetFirstObjectNumber(1);
  for (std::uint32_t i = 0; i < 1'000; ++i) {
    Send(1, ToServer::Instantiate{first + i, 1'000, "Enemy/Normal", {std::string(200, 'x')}});
    Send(1, ToServer::RaiseEvent{101, EventCaching::SendAndStore, {{"id", static_cast<int>(i)}}});
  }
  service.OnConnectionLost(2, now);
  receivedMessages.clear();
  SignInAndEnter(2, EnterMode::Rejoin);
  int events = 0;
  std::uint32_t objects = 0;
  for (const ToClient::Any& message : receivedMessages[2]) {
    if (const auto* event = std::get_if<ToClient::EventRaised>(&message))
      EXPECT_EQ(event->content.Get<int>("id"), events++);
    if (const auto* object = std::get_if<ToClient::Instantiated>(&message))
      EXPECT_EQ(object->object.number, first + objects++);
  }
  EXPECT_EQ(events, 1'000);
  EXPECT_EQ(objects, 1'000u);
}

TEST_F(RoomServiceTest, RemovesEventsThatContainAllGivenValues) {
  EnterBothPlayers();
  StartBattle();
  for (const RoomTable& content : {RoomTable{{"id", 1}, {"at", 2}, {"by", "A"}},
                                   {{"id", 1}, {"at", 3}},
                                   {{"at", 2}, {"id", 2}},
                                   {{"id", 1}},
                                   {{"at", 2}, {"id", 1}}})
    Send(1, ToServer::RaiseEvent{101, EventCaching::SendAndStore, content});
  Send(1, ToServer::RaiseEvent{102, EventCaching::SendAndStore, {{"id", 1}, {"at", 2}}});
  Send(1, ToServer::RaiseEvent{101, EventCaching::RemoveStored, {{"id", 1}, {"at", 2}}});
  service.OnConnectionLost(2, now);
  receivedMessages.clear();
  SignInAndEnter(2, EnterMode::Rejoin);
  std::string remaining;
  for (const ToClient::Any& message : receivedMessages[2])
    if (const auto* event = std::get_if<ToClient::EventRaised>(&message))
      remaining += Format("{0}: {1}, {2}; ", event->code, event->content.Get<int>("id"),
                          event->content.Get<int>("at"));
  EXPECT_EQ(remaining, "101: 1, 3; 101: 2, 2; 101: 1, 0; 102: 1, 2; ");
}

TEST_F(RoomServiceTest, ACoopGameContinuesWithOnePlayer) {
  constexpr const char* kCoopRoom = "kr-1-GC-7";
  SignInAndEnter(1, EnterMode::Create, kCoopRoom);
  SignInAndEnter(2, EnterMode::Join, kCoopRoom);
  StartBattle();
  Send(1, ToServer::LeaveRoom{});
  const auto* away =
      std::get_if<ToClient::PresenceChanged>(&receivedMessages[2].at(receivedMessages[2].size() - 2));
  ASSERT_TRUE(away);
  EXPECT_EQ(away->presence, Presence::Inactive);
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::MasterChanged>(2));
  Send(1, ToServer::EnterRoom{EnterMode::Create, kRoom, {}});
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Entered>(1)) << "the player should be free for another room";
  Wait(1'000);
  EXPECT_TRUE(std::exchange(receivedMessages[2], {}).empty()) << "the news should only be sent once";

  constexpr const char* kRoomWithBot = "kr-1-GC-8";
  Send(1, ToServer::LeaveRoom{});
  SignInAndEnter(1, EnterMode::Create, kRoomWithBot);
  users[3] = Constants::botUserIds[0];
  Send(3, ToServer::Hello{users[3], "token"});
  Send(3, ToServer::EnterRoom{EnterMode::Join, kRoomWithBot, {}});
  StartBattle(1, 3);
  Send(1, ToServer::LeaveRoom{});
  EXPECT_NE(service.FindReservedRoom("player 1"), kRoomWithBot) << "a bot must not play on alone";
}

/// Both connections are lost, and the game waits for the players. If neither returns, the game ends with the
/// wave that they had reached.
TEST_F(RoomServiceTest, ADungeonWaitsForDisconnectedPlayers) {
  constexpr const char* kDungeonRoom = "kr-1-GDD001_0-7";
  SignInAndEnter(1, EnterMode::Create, kDungeonRoom);
  SignInAndEnter(2, EnterMode::Join, kDungeonRoom);
  StartBattle();
  Send(1, ToServer::WriteProperties{0, false, {{"gsi", WriteJson(GameStateInfo{.waveRound = 4})}}});
  const auto leave = [&] {
    for (const int player : {1, 2}) service.OnConnectionLost(player, now);
  };
  Wait(30'000);
  leave();
  Wait(200'000);
  SignInAndEnter(1, EnterMode::Rejoin, kDungeonRoom);
  SignInAndEnter(2, EnterMode::Rejoin, kDungeonRoom);
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Entered>(1) &&
              ClearMessagesAndCheckFor<ToClient::Entered>(2));
  Wait(10'000);
  leave();
  Send(1, ToServer::Hello{"player 1", "token"});
  Send(1, ToServer::EnterRoom{
              EnterMode::Create, kRoom, {}});  // player 1 gives up, but the other may still return
  Wait(299'000);
  EXPECT_TRUE(playedMilliseconds.empty());
  Wait(2'000);
  EXPECT_EQ(playedMilliseconds, (decltype(playedMilliseconds){{"player 1", 40'000}, {"player 2", 40'000}}));
  EXPECT_EQ(values.Get<int>("wave"), 4);
  for (const char* hitPoints : {"winnerHP", "loserHP"}) EXPECT_EQ(values.Get<int>(hitPoints, 1), 0);
}

TEST_F(RoomServiceTest, RefusesToRecreateARoomThatIsInUse) {
  constexpr const char* kFriendsRoom = "kr-1-GCWF-7";
  SignInAndEnter(1, EnterMode::Create, kFriendsRoom);
  SignInAndEnter(2, EnterMode::Join, kFriendsRoom);
  StartBattle();
  Send(1, ToServer::LeaveRoom{});
  Send(1, ToServer::EnterRoom{EnterMode::Rejoin, kFriendsRoom, {}});
  Send(2, ToServer::LeaveRoom{});
  receivedMessages.clear();
  Send(2, ToServer::EnterRoom{EnterMode::JoinOrCreate, kFriendsRoom, {}});
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::NotEntered>(2));
}

/// Each guest tries to close the friends' room before they leave it, the second one as its master. The host
/// must be able to return, and the next guest to enter.
TEST_F(RoomServiceTest, GuestsCannotCloseAFriendsRoom) {
  constexpr const char* kFriendsRoom = "kr-1-GBWF-7";
  SignInAndEnter(1, EnterMode::JoinOrCreate, kFriendsRoom);
  for (const int guest : {2, 3, 4}) {
    SignInAndEnter(guest, EnterMode::Join, kFriendsRoom);
    EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Entered>(guest)) << guest;
    if (guest == 3) service.OnConnectionLost(1, now);
    Send(guest, ToServer::SetOpen{false});
    if (guest == 3) {
      receivedMessages.clear();
      SignInAndEnter(1, EnterMode::JoinOrCreate, kFriendsRoom);
      EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Entered>(1));
    }
    Send(guest, ToServer::LeaveRoom{});
  }
}

TEST_F(RoomServiceTest, FriendsPlayAgainAfterAGameThatOneHasLeft) {
  constexpr const char* kFriendsRoom = "kr-1-GCWF-7";
  SignInAndEnter(1, EnterMode::Create, kFriendsRoom);
  SignInAndEnter(2, EnterMode::Join, kFriendsRoom);
  for (const bool isFinished : {true, false}) {
    SCOPED_TRACE(isFinished);
    StartBattle();
    Send(1, ToServer::LeaveRoom{});
    if (isFinished)
      Send(2, ToServer::WriteProperties{0, true, {{"result", RoomTable{{"loser", "player 1"}}}}});
    Send(2, ToServer::LeaveRoom{});
    receivedMessages.clear();
    Send(1, ToServer::EnterRoom{EnterMode::JoinOrCreate, kFriendsRoom, {}});
    Send(2, ToServer::EnterRoom{EnterMode::Join, kFriendsRoom, {}});
    EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Entered>(1) &&
                ClearMessagesAndCheckFor<ToClient::Entered>(2));
    EXPECT_EQ(std::exchange(playedMilliseconds, {}).size(), 2u) << "the game should count for both";
  }
}

/// A master tries to prepare the room so that the guest can't enter it, or so that the guest's game opens the
/// battle at once.
TEST_F(RoomServiceTest, AMasterAloneCannotSpoilTheRoomForTheGuest) {
  users[1] = "player 1";
  Send(1, ToServer::Hello{"player 1", "token"});
  ToServer::EnterRoom request{EnterMode::Create, kRoom, {}};
  request.options.maxPlayers = 1;
  Send(1, request);
  Send(1, ToServer::WriteProperties{0, false, {{"masterScene", "BattleScene"}}});
  SignInAndEnter(2, EnterMode::Join);
  ASSERT_TRUE(actors.contains(2)) << "the guest should get in";
  for (const ToClient::Any& message : receivedMessages[2])
    if (const auto* entered = std::get_if<ToClient::Entered>(&message))
      EXPECT_FALSE(entered->properties.Find("masterScene"));
}

/// With an invalid deck, the other player's game couldn't open the battle.
TEST_F(RoomServiceTest, RefusesMirrorRoomsWithoutAValidDeck) {
  MirrorModeDeckInfo deck{.kingTower = {{.KingType = KingTowerType{1}}}};
  for (int type = 1; type <= 5; ++type) deck.handDices.emplace_back().VizaType = VizaType{type};
  MirrorModeDeckInfo withUnknownTower = deck, withoutKing = deck, withDuplicate = deck;
  withUnknownTower.handDices[2].VizaType = VizaType{9'999};
  withoutKing.kingTower.KingType = {};
  withDuplicate.handDices[2].VizaType = VizaType{1};
  Send(1, ToServer::Hello{"player 1", "token"});
  const auto tryCreate = [&](RoomTable properties) {
    ToServer::EnterRoom request{EnterMode::Create, "kr-1-GM-7", {}};
    request.options.properties = std::move(properties);
    Send(1, request);
    return ClearMessagesAndCheckFor<ToClient::Entered>(1);
  };
  EXPECT_FALSE(tryCreate({}));
  for (const auto& invalid : {withUnknownTower, withoutKing, withDuplicate})
    EXPECT_FALSE(tryCreate({{"gmi", WriteJson(invalid)}})) << WriteJson(invalid);
  EXPECT_TRUE(tryCreate({{"gmi", WriteJson(deck)}}));
}

/// Player 2 doesn't prepare the battle as they should. The room must refuse that, and let player 1 go on.
TEST_F(RoomServiceTest, RefusesWrongStepsBeforeTheBattle) {
  const auto writeTo = [this](int actor, RoomTable change) {
    Send(2, ToServer::WriteProperties{actor, false, std::move(change)});
  };
  const auto write = [&](RoomTable change) { writeTo(actors.at(2), std::move(change)); };
  const struct {
    const char* what;
    int steps;  // how many steps of the handshake both have taken
    std::function<void()> cheat;
  } cases[] = {
      {"skips steps", 1, [&] { write(MakeStep(2, 4)); }},
      {"skips steps, with all their properties", 1,
       [&] {
         RoomTable both = MakeStep(2, 3);
         both.Apply(MakeStep(2, 4));
         write(both);
       }},
      {"doesn't wait for the other player", 2,
       [&] {
         write(MakeStep(2, 3));
         receivedMessages.clear();
         write(MakeStep(2, 4));
       }},
      {"claims an unknown step", 1, [&] { write({{"initLevel", 99}}); }},
      {"hides wrong user ids behind an invalid property", 2,
       [&] {
         RoomTable profile = MakeStep(2, 3);
         profile.Set("userIds", RoomTexts{"player 2", "somebody else"});
         profile.Set("phase00", 1);
         write(profile);
       }},
      {"goes back", 2, [&] { write({{"initLevel", HandshakeRule::MakeInitLevelText(HashOf(kRoom), 0)}}); }},
      {"removes the published properties", 3, [&] { write({{"hp", {}}}); }},
      {"changes the published deck", 3, [&] { write({{"hand0_VizaType", 7}}); }},
      {"changes the other player's properties", 4, [&] { writeTo(actors.at(1), {{"hp", 0}}); }},
      {"is ready before the battle is open", 4, [&] { write(MakeStep(2, 5)); }},
      {"opens the battle too early", 3, [&] { writeTo(0, {{"masterScene", "BattleScene"}}); }},
      {"opens the battle of another mode", 4, [&] { writeTo(0, {{"masterScene", "CoopScene"}}); }},
      {"pretends to open the battle", 4, [&] { writeTo(0, {{"masterScene", {}}}); }},
      {"opens the battle again", 4,
       [&] {
         writeTo(0, {{"masterScene", "BattleScene"}});
         receivedMessages.clear();
         writeTo(0, {{"masterScene", "BattleScene"}});
       }},
      {"makes the other player the master", 3, [&] { Send(2, ToServer::GiveMaster{actors.at(1)}); }}};
  for (const auto& [what, steps, cheat] : cases) {
    SCOPED_TRACE(what);
    SignInAndEnter(2, EnterMode::Create);
    SignInAndEnter(1, EnterMode::Join);
    for (int step = 1; step <= steps; ++step)
      for (const int player : {1, 2}) TakeStep(player, step);
    receivedMessages.clear();
    cheat();
    EXPECT_TRUE(receivedMessages[1].empty());
    EXPECT_EQ(receivedMessages[2].size(), 1u) << "the client should get the valid values back";
    for (int step = steps + 1; step < 5; ++step)
      for (const int player : {1, 2}) TakeStep(player, step);
    writeTo(0, {{"masterScene", "BattleScene"}});
    for (const int player : {1, 2}) TakeStep(player, 5);
    EXPECT_EQ(std::exchange(startedBattles, 0), 1);
    for (const int player : {1, 2}) Send(player, ToServer::LeaveRoom{});
  }
}

/// Both players take steps until one of them stops. The room must report that player, and only if the battle
/// has been delayed for long.
TEST_F(RoomServiceTest, ReportsThePlayerThatDelaysTheStart) {
  const struct {
    const char* what;
    int steps;  // how many steps both take
    bool isOneAhead, opensBattle;
    int seconds;
    const char* expected;
    int secondsUntilEntry = 0;     // how long player 2 takes to enter the room
    int secondsUntilCreation = 0;  // how long player 1 takes to create it
    int secondsOfBoth = 0;         // how long both take until one is ahead
  } cases[] = {{"player 2 needs a moment", 1, true, false, 5, ""},
               {"player 2 stops after the first step", 1, true, false, 10, "player 2"},
               {"player 2 stops after the third step", 3, true, false, 10, "player 2"},
               {"player 1, the master, doesn't open the battle", 4, false, false, 10, "player 1"},
               {"player 2 doesn't load the battle", 4, true, true, 10, "player 2"},
               {"both load the battle slowly", 4, false, true, 10, ""},
               {"player 2 comes late, and stops too", 1, true, false, 5, "player 2", 5},
               {"player 1 creates the room late", 1, true, false, 5, "", 0, 5},
               {"both are slow, player 2 a little more", 1, true, false, 2, "", 0, 0, 8}};
  for (const auto& [what, steps, isOneAhead, opensBattle, seconds, expected, secondsUntilEntry,
                    secondsUntilCreation, secondsOfBoth] : cases) {
    SCOPED_TRACE(what);
    matchedAt = now;
    Wait(secondsUntilCreation * 1'000);
    SignInAndEnter(1, EnterMode::Create);
    Wait(secondsUntilEntry * 1'000);
    SignInAndEnter(2, EnterMode::Join);
    for (int step = 1; step <= steps; ++step)
      for (const int player : {1, 2}) TakeStep(player, step);
    if (opensBattle) Send(1, ToServer::WriteProperties{0, false, {{"masterScene", "BattleScene"}}});
    Wait(secondsOfBoth * 1'000);
    if (isOneAhead) TakeStep(1, steps + 1);
    Wait(seconds * 1'000);
    for (const int player : {2, 1}) Send(player, ToServer::LeaveRoom{});
    EXPECT_EQ(std::exchange(delayingUsers, {}), std::vector<std::string>(*expected != 0, expected));
  }
}

/// Whatever the players send, the time for preparing the battle ends 15 seconds after they were matched. The
/// owner of a friends' room then waits for the next guest.
TEST_F(RoomServiceTest, EndsAPreparationThatTakesTooLong) {
  for (const bool isWithFriend : {false, true}) {
    SCOPED_TRACE(isWithFriend);
    const char* room = isWithFriend ? "kr-1-GBWF-k7wq" : kRoom;
    SignInAndEnter(1, EnterMode::Create, room);
    matchedAt = now;
    Wait(4'000);
    SignInAndEnter(2, EnterMode::Join, room);
    for (int second = 4; second < 13; ++second) {
      Wait(1'000);
      for (int step = 1; step < 4; ++step)
        for (const int player : {1, 2}) TakeStep(player, step);
      Send(2, ToServer::WriteProperties{0, false, {{"masterScene", "BattleScene"}}});
    }
    EXPECT_FALSE(ClearMessagesAndCheckFor<ToClient::Left>(2));
    Wait(3'000);
    EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Left>(2));
    EXPECT_EQ(ClearMessagesAndCheckFor<ToClient::Left>(1), !isWithFriend);
  }
  SignInAndEnter(3, EnterMode::Join, "kr-1-GBWF-k7wq");
  StartLoading(1, 3);
  Wait(16'000);
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Left>(1)) << "the owner's game has already left the lobby";

  SignInAndEnter(1, EnterMode::JoinOrCreate, "kr-1-GBWF-k7wq");
  SignInAndEnter(3, EnterMode::Join, "kr-1-GBWF-k7wq");
  StartBattle(1, 3);
  EXPECT_EQ(startedBattles, 1);
}

/// A bot has its own time limit, so a player with a slow machine has longer than against another player.
TEST_F(RoomServiceTest, WaitsLongerForPlayersWithABot) {
  SignInAndEnter(1, EnterMode::Create);
  Send(2, ToServer::Hello{std::string(Constants::botUserIds[0]), "token"});
  Send(2, ToServer::EnterRoom{EnterMode::Join, kRoom, {}});
  Wait(19'000);
  EXPECT_FALSE(ClearMessagesAndCheckFor<ToClient::Left>(1));
}

/// A player reports the end of the battle, but not who has won. The room must determine this from earlier
/// events. It believes what player 1, the master, reports about kings and waves.
TEST_F(RoomServiceTest, DecidesTheWinnerFromObservedEvents) {
  std::string room;
  const auto reportKingFall = [this](int actor) {
    Send(1, ToServer::WriteProperties{actor, false, {{"hp", 0}}});
  };
  const auto reportPhase = [this](GameState state, int wave) {
    Send(1, ToServer::WriteProperties{
                0, false, {{"gsi", WriteJson(GameStateInfo{.gameState = state, .waveRound = wave})}}});
  };
  const auto startFirstWave = [&] { reportPhase(GameState::Starting, 0), reportPhase(GameState::Wave, 1); };
  const auto stallBattle = [&] { startFirstWave(), Wait(15'000); };
  const auto reconnectAfter = [&](int player, std::int64_t milliseconds) {
    service.OnConnectionLost(player, now);
    Wait(milliseconds);
    SignInAndEnter(player, EnterMode::Rejoin, room.c_str());
  };
  const struct {
    const char *what, *mode;
    std::function<void()> playEvents;
    int reporter;
    const char* expectedOutcome;
  } cases[] = {
      {"nothing", "GB", [] {}, 1, ""},
      {"a king falls", "GB", [&] { reportKingFall(2); }, 1, "player 1 > player 2"},
      {"a king falls, and its player reports it", "GB", [&] { reportKingFall(2); }, 2, "player 1 > player 2"},
      {"both kings fall", "GB", [&] { reportKingFall(1), reportKingFall(2); }, 1, "player 1 = player 2"},
      {"both kings fall, and one player loses the connection", "GB",
       [&] { reportKingFall(1), reportKingFall(2), service.OnConnectionLost(2, now); }, 1,
       "player 1 > player 2, who is away"},
      {"a king falls, and its player leaves", "GB",
       [&] { reportKingFall(2), Send(2, ToServer::LeaveRoom{}); }, 1, "player 1 > player 2"},
      {"a player leaves", "GB", [&] { Send(2, ToServer::LeaveRoom{}); }, 1,
       "player 1 > player 2, who gives up"},
      {"a player loses the connection", "GB", [&] { service.OnConnectionLost(2, now); }, 1, ""},
      {"the master holds up the battle", "GB", stallBattle, 2, "player 2 > player 1, who gives up"},
      {"the master has only reported one phase", "GB", [&] { reportPhase(GameState::Wave, 1), Wait(15'000); },
       2, ""},
      {"the master waits for the other player", "GB", [&] { startFirstWave(), reconnectAfter(2, 15'000); }, 2,
       ""},
      {"partners have only just begun", "GC", [&] { reportPhase(GameState::Wave, 1); }, 2, ""},
      {"partners have come far", "GC", [&] { reportPhase(GameState::Wave, Constants::coopSurrenderMinWave); },
       2, "player 2 > player 1, who gives up"},
      {"partners are in a dungeon", "GDD001_1", [&] { reportPhase(GameState::Wave, 1); }, 2,
       "player 2 > player 1, who gives up"},
      {"a partner has held up the game, and is master again", "GC",
       [&] { stallBattle(), reconnectAfter(2, 100); }, 2, "player 2 > player 1, who gives up"}};
  int number = 0;
  for (const auto& [what, mode, playEvents, reporter, expected] : cases) {
    SCOPED_TRACE(what);
    room = std::string("kr-1-") + mode + "-" + std::to_string(++number);
    SignInAndEnter(1, EnterMode::Create, room.c_str());
    SignInAndEnter(2, EnterMode::Join, room.c_str());
    StartBattle();
    playEvents();
    const bool isSurrender = std::string_view(mode) != "GB";
    Send(reporter, ToServer::WriteProperties{0, true, {{"result", RoomTable{{"isSurrender", isSurrender}}}}});
    EXPECT_EQ(std::exchange(outcome, {}), expected);
    for (const int player : {1, 2}) Send(player, ToServer::LeaveRoom{});
  }
}

/// The guest tries to fill the property tables of the room and of both players. The master must still be able
/// to report the end of the battle.
TEST_F(RoomServiceTest, AGuestsDataCannotBlockTheResult) {
  EnterBothPlayers();
  StartBattle();
  for (const std::size_t size : {16'000, 4'000, 1'000, 200, 50, 10, 1})
    for (const int target : {0, 1, 2})
      for (int i = 0; i < 200; ++i)
        Send(2, ToServer::WriteProperties{
                    target, false, {{Format("x{0}{1}", size, i), std::string(size, 'x')}}});
  for (const auto& [name, _] : GetMemberPropertyInfos())
    for (const std::size_t size : {4'000, 240}) {
      const std::string text(size, 'x');
      for (const RoomValue& value :
           {RoomValue(text), RoomValue(RoomValues{text}), RoomValue(RoomTexts{text})})
        Send(2, ToServer::WriteProperties{2, false, {{name, value}}});
    }
  Send(1, ToServer::WriteProperties{2, false, {{"hp", 0}}});
  Send(1, ToServer::WriteProperties{0, true, {{"result", RoomTable{}}}});
  EXPECT_EQ(outcome, "player 1 > player 2");

  service.OnConnectionLost(1, now);
  receivedMessages.clear();
  SignInAndEnter(1, EnterMode::Rejoin);
  EXPECT_TRUE(ClearMessagesAndCheckFor<ToClient::Entered>(1))
      << "the properties should still fit into a message";
}

TEST_F(RoomServiceTest, KeepsAResultUntilItIsSaved) {
  SignInAndEnter(1, EnterMode::Create);
  SignInAndEnter(2, EnterMode::Join);
  StartBattle();
  now += 5'000;
  isDiskFull = true;
  ReportDefeat();
  ReportDefeat();
  for (const int connection : {1, 2}) Send(connection, ToServer::LeaveRoom{});
  const auto pass = [this](int seconds) {
    for (; seconds > 0; --seconds) service.Step(now += 1'000);
  };
  pass(60);  // the server tries to save the result once a second
  isDiskFull = false;
  pass(10);
  EXPECT_EQ(playedMilliseconds, (decltype(playedMilliseconds){{"player 1", 5'000}, {"player 2", 5'000}}))
      << "each result should be saved once";
}

TEST_F(RoomServiceTest, AnUnsavedResultDoesNotBlockOthers) {
  EnterBothPlayers();
  StartBattle();
  unsavedRoom = kRoom;
  ReportDefeat();
  for (const int player : {1, 2}) Send(player, ToServer::LeaveRoom{});
  constexpr const char* kNextRoom = "kr-1-GB-8";
  Send(1, ToServer::EnterRoom{EnterMode::Create, kNextRoom, {}});
  Send(2, ToServer::EnterRoom{EnterMode::Join, kNextRoom, {}});
  StartBattle();
  ReportDefeat();
  EXPECT_EQ(playedMilliseconds.size(), 2u);
}

/// The guest loses the connection while both load the battle, so the server removes the master from the room.
/// What the master sends before learning this must not be reported to the operator.
TEST_F(RoomServiceTest, IgnoresDelayedMessagesAfterARemoval) {
  World world({.virtualUtc = 0});
  const World::Scope scope(world);
  int warnings = 0;
  SetLogSink([&](LogLevel, std::string_view) { ++warnings; });
  EnterBothPlayers();
  StartLoading();
  service.OnConnectionLost(2, now);
  TakeStep(1, 5);
  EXPECT_EQ(warnings, 0);
  Wait(2'000);
  TakeStep(1, 5);
  EXPECT_EQ(warnings, 1);
}

/// The room of a duel must give back its memory when both players have left, but not while one may return.
TEST_F(RoomServiceTest, ClosesARoomAfterItsBattle) {
  EnterBothPlayers();
  StartBattle();
  ReportDefeat();
  Send(1, ToServer::LeaveRoom{});
  service.OnConnectionLost(2, now);
  Wait(2'000);
  EXPECT_EQ(closedRooms, 0);
  SignInAndEnter(2, EnterMode::Rejoin);
  Send(2, ToServer::LeaveRoom{});
  Wait(2'000);
  EXPECT_EQ(closedRooms, 1);
}

/// A friend who has the code must still learn that its owner has gone.
TEST_F(RoomServiceTest, KeepsAFriendsRoomAfterItsBattle) {
  constexpr auto kFriendsRoom = "kr-1-GBWF-k7wq";
  SignInAndEnter(1, EnterMode::Create, kFriendsRoom);
  SignInAndEnter(2, EnterMode::Join, kFriendsRoom);
  StartBattle();
  ReportDefeat();
  for (const int player : {1, 2}) Send(player, ToServer::LeaveRoom{});
  Wait(2'000);
  EXPECT_EQ(closedRooms, 0);
}

/// The master reports the end of the battle, but loses the connection before reporting the result. The next
/// master reports both, and the room must save the result.
TEST_F(RoomServiceTest, SavesTheResultAfterTheLoserDisconnects) {
  const RoomEntry end{"gsi", WriteJson(GameStateInfo{.gameState = GameState::Ending})};
  EnterBothPlayers();
  StartBattle();
  Send(1, ToServer::WriteProperties{0, false, {end}});
  service.OnConnectionLost(1, now);
  Send(2, ToServer::WriteProperties{0, false, {end}});
  Send(2, ToServer::WriteProperties{0, true, {{"result", RoomTable{{"loser", "player 1"}}}}});
  EXPECT_EQ(playedMilliseconds.size(), 2u);
}

}  // namespace
}  // namespace Viza
