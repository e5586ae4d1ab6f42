#include <set>

#include "engine/device/encoding.h"
#include "engine/string_utils.h"
#include "fixtures/two_worlds.h"
#include "online/rooms/match_requests.h"
#include "rules/battles/handshake.h"
#include "rules/battles/string_cache.h"

namespace Viza {
namespace {

/// Two players, who must not be able to enter a room by making up its name.
class RoomAccessTest : public TwoWorlds {
 protected:
  RoomAccessTest() : TwoWorlds({.seed = 1, .logSink = MakeFailOnErrorSink()}) { ConnectBoth(); }

  template <class Reply, class Request>
  Reply SendRequest(Player& player, const std::string& path, Request request) {
    request.uid = player.userId;
    std::string ticket, replyBody;
    In(player, [&] { ticket = AccountClient::Instance().SessionTicket(); });
    services.QueueRequest({"/rooms" + path, ticket, PercentEncode(WriteJson(request))},
                          [&](const ServiceReply& reply) { replyBody = reply.body; });
    RunFrames();
    return ReadJson<Reply>(replyBody).value_or(Reply());
  }
  std::string RequestMatch(Player& player) {
    const RoomNameInfo::RequestParam request{.mode = "Battle", .region = "kr", .appVersion = "1"};
    return SendRequest<RoomNameInfo>(player, "/getroomname", request).data.roomName;
  }
  std::string CreateFriendsRoom(Player& player, const std::string& mode = "Coop") {
    const CreatePasswordRoomInfo::RequestParam request{{}, mode, "1", "kr"};
    return SendRequest<CreatePasswordRoomInfo>(player, "/createpasswordroom", request).data.password;
  }
  bool CheckPassword(Player& player, const std::string& password, const std::string& mode = "Coop") {
    const CheckPasswordRoomInfo::RequestParam request{{}, password, mode, "1"};
    return SendRequest<CheckPasswordRoomInfo>(player, "/checkpasswordroom", request).data.check;
  }
  bool TryEnter(Player& player, const std::string& room, bool mayCreate = true) {
    In(player,
       [&] { mayCreate ? ClientOf(player).JoinOrCreateRoom(room) : ClientOf(player).JoinRoom(room); });
    RunFrames(2);
    return ClientOf(player).IsInRoom();
  }
  void Leave(Player& player) {
    In(player, [&] { ClientOf(player).LeaveRoom(); });
    RunFrames(2);
  }
};

TEST_F(RoomAccessTest, AllowsOnlyMatchedPlayers) {
  const std::string room = RequestMatch(a);
  EXPECT_FALSE(TryEnter(b, room)) << "b wasn't sent to this room";
  EXPECT_TRUE(TryEnter(a, room));
  EXPECT_EQ(RequestMatch(b), room);
  EXPECT_FALSE(TryEnter(b, "kr-1-GB-7")) << "this name is made up";
  EXPECT_TRUE(TryEnter(b, room, false));
}

/// The players don't get ready for the battle, so the room sends both away. Only a player for whom the other
/// has waited is blamed.
TEST_F(RoomAccessTest, BlamesOnlyThePlayerWhoDelaysTheBattle) {
  const auto countMissedMatches = [this](const Player& player) {
    constexpr int kMaxMissedMatches = 10;
    RateLimiter budget = services.GetServices().GetUsageLimits().missedMatches;
    int left = 0;
    while (budget.TryUse({"", player.userId}, now / 1'000)) ++left;
    return kMaxMissedMatches - left;
  };
  for (const bool isOneAhead : {false, true}) {
    SCOPED_TRACE(isOneAhead);
    const std::string room = RequestMatch(a);
    ASSERT_TRUE(TryEnter(a, room));
    ASSERT_EQ(RequestMatch(b), room);
    ASSERT_TRUE(TryEnter(b, room, false));
    if (isOneAhead)
      In(a, [&] {
        ClientOf(a).CurrentRoom()->LocalMember()->SetProperties(
            {{StringCache::InitLevel,
              HandshakeRule::MakeInitLevelText(HashOf(room), HandshakeRule::Level::Cleared)}});
      });
    RunFrames(50 * 16);
    for (Player* player : {&a, &b}) EXPECT_FALSE(ClientOf(*player).IsInRoom());
    EXPECT_EQ(countMissedMatches(a), 0);
    EXPECT_EQ(countMissedMatches(b), isOneAhead ? 3 : 0);
  }
}

TEST_F(RoomAccessTest, AllowsFriendsWithThePassword) {
  const std::string password = CreateFriendsRoom(a);
  EXPECT_FALSE(TryEnter(a, "kr-1-GBWF-" + password)) << "the password is for another mode";
  EXPECT_FALSE(TryEnter(a, "kr-1-GCWF-zzzz"));
  EXPECT_FALSE(TryEnter(b, "kr-1-GCWF-" + password)) << "b hasn't entered the password yet";
  EXPECT_TRUE(CheckPassword(b, password));
  EXPECT_TRUE(TryEnter(b, "kr-1-GCWF-" + password)) << "the friend may come before the host";
  EXPECT_TRUE(TryEnter(a, "kr-1-GCWF-" + password));

  Leave(a);
  Leave(b);
  RunFrames(50 * 310);
  EXPECT_FALSE(CheckPassword(b, password)) << "the password should expire with its room";

  std::set<std::string> drawn;
  for (int i = 0; i < 100; ++i) drawn.insert(CreateFriendsRoom(a));
  EXPECT_GE(drawn.size(), 50u) << "a clan may open many rooms in a row";
  EXPECT_LE(drawn.size(), 70u) << "one player must not use up all passwords";
}

TEST_F(RoomAccessTest, FriendsPlayTheLowerOfTheirLevels) {
  const std::string password = CreateFriendsRoom(a, "Dungeon");
  ASSERT_TRUE(CheckPassword(b, password, "Dungeon"));
  const auto room = [&](int level) { return "kr-1-GDWFD001_" + std::to_string(level) + "-" + password; };
  const auto getRoomName = [](Player& player) { return ClientOf(player).CurrentRoom()->Name(); };
  ASSERT_TRUE(TryEnter(a, room(2)));
  for (const auto& [levelOfB, expected] : {std::pair(0, 0), std::pair(4, 2), std::pair(1, 1)}) {
    ASSERT_TRUE(TryEnter(b, room(levelOfB)));
    EXPECT_EQ(ClientOf(a).CurrentRoom()->Members().size(), 2u);
    for (Player* player : {&a, &b}) EXPECT_EQ(getRoomName(*player), room(expected));
    Leave(b);
  }
  Leave(a);
  ASSERT_TRUE(TryEnter(a, room(2))) << "the host should be able to open the room again";
  EXPECT_EQ(getRoomName(a), room(2));
  EXPECT_TRUE(CheckPassword(b, password, "Dungeon"));
  ASSERT_TRUE(TryEnter(b, "kr-1-GDWFD002_2-" + password));
  EXPECT_EQ(ClientOf(b).CurrentRoom()->Members().size(), 1u) << "the players have chosen different dungeons";
}

TEST_F(RoomAccessTest, LimitsPasswordAttempts) {
  const std::string password = CreateFriendsRoom(a);
  for (int i = 0; i < 20; ++i) EXPECT_FALSE(CheckPassword(b, "wrong"));
  EXPECT_FALSE(CheckPassword(b, password))
      << "after so many attempts, even the right password could be a guess";
  World& world = a.world;  // the server uses the clock of this world
  world.GetClock().SetUnixSeconds(world.GetClock().UnixSeconds() + 21);
  EXPECT_TRUE(CheckPassword(b, password));
}

TEST_F(RoomAccessTest, AllowsOneBattleAtATime) {
  const std::string first = "kr-1-GCWF-" + CreateFriendsRoom(a), second = "kr-1-GCWF-" + CreateFriendsRoom(a);
  CheckPassword(b, first.substr(first.rfind('-') + 1));
  ASSERT_TRUE(TryEnter(a, first) && TryEnter(b, first));
  In(a, [&] { ClientOf(a).Disconnect(); });
  RunFrames(3);
  In(a, [&] { ClientOf(a).Connect(); });
  RunFrames(3);
  EXPECT_TRUE(TryEnter(a, second))
      << "a place that is only kept must not prevent the player from entering another room";
  EXPECT_EQ(ClientOf(b).CurrentRoom()->Members().size(), 1u) << "the player should give up the kept place";

  In(b, [&] {
    ClientOf(b).Disconnect();
    ClientOf(b).identity = ClientOf(a).identity;  // the same account on another device
  });
  RunFrames(3);
  In(b, [&] { ClientOf(b).Connect(); });
  RunFrames(3);
  EXPECT_TRUE(TryEnter(b, first)) << "the newer client should take over";
  EXPECT_FALSE(ClientOf(a).IsInRoom());
}

}  // namespace
}  // namespace Viza
