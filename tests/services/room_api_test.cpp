#include <gtest/gtest.h>

#include "fixtures/no_errors.h"
#include "fixtures/temporary_folder.h"
#include "services/services.h"

namespace Viza {
namespace {

class RoomApiTest : public testing::Test {
 protected:
  struct Content : TemporaryFolder {
    Content() {
      std::filesystem::create_directory(path / "revision");
      Write("revision/revision_1.2.3", "1");
    }
  };
  struct Player {
    std::string id, ticket;
  };
  Player SignIn(const std::string& name) {
    const auto reply = services.Handle(
        {"/account/LoginWithCustomID", "", R"({"CreateAccount":true,"CustomId":")" + name + "\"}"}, now);
    const auto login = FromJson<LoginResult>(ReadJson<AccountReply>(reply.body)->data);
    return {login->PlayFabId, login->SessionTicket};
  }
  /// Sends a record as the game does: as URL-encoded JSON.
  template <class Reply, class Request>
  Reply SendRequest(const std::string& path, Request request, const Player& player) {
    request.uid = player.id;
    std::string body;
    for (const unsigned char letter : WriteJson(request)) {
      char code[4];
      std::snprintf(code, sizeof code, "%%%02X", letter);
      body += code;
    }
    const ServiceReply reply =
        services.Handle({"/rooms" + path, player.ticket, body, {}, clientAddress}, now);
    return ReadJson<Reply>(reply.body).value_or(Reply());
  }
  RoomNameInfo RequestMatch(const Player& player, int trophy, bool onlyCheck = false,
                            std::string mode = "Battle") {
    RoomNameInfoGlobal::GlobalRequestParam request{
        .mode = std::move(mode), .trophy = trophy, .onlyCheck = onlyCheck};
    request.regions = {"kr", "asia"};
    request.appVersion = "1.2.3";
    return SendRequest<RoomNameInfo>("/getroomnameglobal", request, player);
  }

  std::string clientAddress;  // the address from which requests come
  std::int64_t now = 1'700'000'000;
  Content content;
  Services services{{.content = content.path, .logSink = MakeFailOnErrorSink()}};
  Player a = SignIn("a"), b = SignIn("b"), c = SignIn("c");
};

TEST_F(RoomApiTest, MatchesPlayersInTheSameMode) {
  const auto first = RequestMatch(a, 100);
  EXPECT_TRUE(first.success && first.data.master);
  EXPECT_EQ(first.data.createdAt, now * 1'000);
  EXPECT_TRUE(first.data.roomName.starts_with("kr-1.2.3-GB-"));
  const auto second = RequestMatch(c, 250);
  EXPECT_FALSE(second.data.master);
  EXPECT_EQ(second.data.roomName, first.data.roomName);
  EXPECT_EQ(RequestMatch(a, 100, true).data.roomName, first.data.roomName);
  EXPECT_TRUE(RequestMatch(c, 250, false, "Coop").data.master) << "players in different modes must not meet";
}

TEST_F(RoomApiTest, ListsWaitingPlayersWithoutTheirRooms) {
  RequestMatch(a, 100);
  RequestMatch(b, 150);
  RequestMatch(c, 5'000);
  const AllRoomNameInfo::RequestParam request{{}, "kr", "1.2.3"};
  const auto waiting = SendRequest<AllRoomNameInfo>("/getroomname", request, c);
  ASSERT_EQ(waiting.data.size(), 1U) << "the others have already been matched";
  EXPECT_EQ(waiting.data[0].trophy, 5'000);
  EXPECT_EQ(waiting.data[0].roomName, "");
  EXPECT_FALSE(SendRequest<AllRoomNameInfo>("/getroomname", request, {a.id, c.ticket}).success);
}

TEST_F(RoomApiTest, ForgetsPlayersThatStopSearching) {
  RequestMatch(a, 100);
  now += 100;
  EXPECT_FALSE(RequestMatch(a, 100, true).success) << "a check must not create a room";
  EXPECT_TRUE(RequestMatch(b, 100).data.master) << "there is no other player left";
}

/// The first player never creates the room, so the second asks for another one.
TEST_F(RoomApiTest, AnAbandonedPlayerMeetsTheNextOpponent) {
  const auto first = RequestMatch(a, 100), second = RequestMatch(b, 100);
  ASSERT_EQ(second.data.roomName, first.data.roomName);
  const auto host = services.MakeRoomServiceHost([this] { return now; });
  EXPECT_TRUE(host->CanEnter(b.id, first.data.roomName, false));
  now += 4;
  const auto own = RequestMatch(b, 100);
  EXPECT_TRUE(own.data.master);
  EXPECT_EQ(RequestMatch(c, 100).data.roomName, own.data.roomName);
}

TEST_F(RoomApiTest, CancellingFreesTheOpponentForANewMatch) {
  const auto cancel = [&](const Player& player, const std::string& room) {
    return SendRequest<CancelledMatch>("/cancelmatch", CancelledMatch::RequestParam{{}, room}, player)
        .success;
  };
  const std::string room = RequestMatch(a, 100).data.roomName;
  ASSERT_EQ(RequestMatch(b, 100).data.roomName, room);
  EXPECT_TRUE(cancel(b, "an older one"));
  EXPECT_TRUE(RequestMatch(c, 100).data.master) << "a and b should still be matched";
  EXPECT_TRUE(cancel(c, ""));
  EXPECT_TRUE(cancel(b, room));
  EXPECT_EQ(RequestMatch(c, 100).data.roomName, room) << "the master should get the next player";
  EXPECT_TRUE(cancel(a, room));
  EXPECT_FALSE(RequestMatch(c, 100, true).success);
  EXPECT_TRUE(RequestMatch(c, 100).data.master);
}

TEST_F(RoomApiTest, FriendsMeetByPassword) {
  const CreatePasswordRoomInfo::RequestParam request{{}, "Coop", "1.2.3", "asia"};
  const auto createdRoom = SendRequest<CreatePasswordRoomInfo>("/createpasswordroom", request, a);
  ASSERT_EQ(createdRoom.data.password.size(), 4u);
  const auto check = [&](std::string password, std::string mode) {
    return SendRequest<CheckPasswordRoomInfo>(
        "/checkpasswordroom",
        CheckPasswordRoomInfo::RequestParam{{}, std::move(password), std::move(mode), "1.2.3"}, b);
  };
  const auto accepted = check(createdRoom.data.password, "Coop");
  EXPECT_TRUE(accepted.success && accepted.data.check);
  EXPECT_EQ(accepted.data.region, "asia");
  for (const auto& refused : {check(createdRoom.data.password, "Battle"), check("????", "Coop")}) {
    EXPECT_TRUE(refused.success) << "a failure would make the client ask for ever";
    EXPECT_FALSE(refused.data.check);
  }
}

/// 100 accounts with the same address guess passwords for an hour. The server must only check about a
/// thousandth of the 1.2 million possible ones. Another player with this address must still be able to join a
/// friend.
TEST_F(RoomApiTest, LimitsPasswordGuessesWithoutBlockingOthers) {
  const CreatePasswordRoomInfo::RequestParam request{{}, "Coop", "1.2.3", "asia"};
  const auto createdRoom = SendRequest<CreatePasswordRoomInfo>("/createpasswordroom", request, a);
  const auto enter = [&](const Player& player, const std::string& password) {
    const CheckPasswordRoomInfo::RequestParam guess{{}, password, "Coop", "1.2.3"};
    return SendRequest<CheckPasswordRoomInfo>("/checkpasswordroom", guess, player).data;
  };
  clientAddress = "10.0.0.1";
  std::vector<Player> guessers;
  for (int i = 0; i < 100; ++i) guessers.push_back(SignIn("guesser " + std::to_string(i)));
  int checkedGuesses = 0;
  for (int minute = 0; minute < 60; ++minute) {
    now += 60;
    for (const Player& guesser : guessers)
      while (enter(guesser, "wrong").reason != CheckPasswordRoomInfo::kTooManyWrongPasswords)
        ++checkedGuesses;
  }
  EXPECT_LT(checkedGuesses, 1'500);

  for (const char* mistyped : {"wrong", "wrong again"}) EXPECT_EQ(enter(b, mistyped).reason, "no such room");
  EXPECT_TRUE(enter(b, createdRoom.data.password).check);
}

/// If a player opens too many friends' rooms, or too many accounts are created, the reply must show which
/// limit was exceeded. The game has a text for each.
TEST_F(RoomApiTest, RefusalsNameTheExceededLimit) {
  const CreatePasswordRoomInfo::RequestParam request{{}, "Coop", "1.2.3", "asia"};
  const auto createRoom = [&] {
    return SendRequest<CreatePasswordRoomInfo>("/createpasswordroom", request, a);
  };
  int rooms = 0;
  CreatePasswordRoomInfo last;
  while ((last = createRoom()).success) ASSERT_LT(++rooms, 1'000);
  EXPECT_GT(rooms, 10) << "friends may need several attempts";
  EXPECT_TRUE(last.data.tooMany);

  const auto signIn = [&](int number) {
    const LoginWithCustomID login{.CustomId = "pupil " + std::to_string(number), .CreateAccount = true};
    const ServiceReply reply =
        services.Handle({"/account/LoginWithCustomID", "", WriteJson(login), {}, "10.0.0.1"}, now);
    return AccountErrorCode(ReadJson<AccountReply>(reply.body).value().errorCode);
  };
  for (int pupil = 0; pupil < 300; ++pupil) EXPECT_EQ(signIn(pupil), AccountErrorCode::None);
  EXPECT_EQ(signIn(300), AccountErrorCode::TooManyAccounts);
  EXPECT_EQ(signIn(0), AccountErrorCode::None) << "players with an account should still be able to sign in";
}

TEST_F(RoomApiTest, OnlyManagersOfTheEventOpenMirrorRooms) {
  const CreatePasswordRoomInfo::RequestParam mirror{{}, "Mirror", "1.2.3", "asia"};
  EXPECT_FALSE(SendRequest<CreatePasswordRoomInfo>("/createpasswordroom", mirror, a).success);
  std::filesystem::create_directory(content.path / "mode");
  content.Write("mode/mode", R"({"privateMirror":{"managerUids":[")" + a.id + R"("]}})");
  EXPECT_TRUE(SendRequest<CreatePasswordRoomInfo>("/createpasswordroom", mirror, a).success);
  EXPECT_FALSE(SendRequest<CreatePasswordRoomInfo>("/createpasswordroom", mirror, b).success);
}

TEST_F(RoomApiTest, RefusesInvalidRequests) {
  EXPECT_FALSE(RequestMatch({b.id, a.ticket}, 0).success) << "the id belongs to another player";
  EXPECT_FALSE(RequestMatch({a.id, ""}, 0).success);
  EXPECT_FALSE(RequestMatch(a, 0, false, "Mirror").success) << "the player hasn't paid with a ticket";
  RoomNameInfo::RequestParam request{
      .mode = "Dungeon", .dungeonId = "d-7", .region = "kr", .appVersion = "1.2.3"};
  EXPECT_FALSE(SendRequest<RoomNameInfo>("/getroomname", request, a).success)
      << "the hyphen would break the format of the room's name";
  request.dungeonId = "d7";
  request.dungeonLevel = 3;
  EXPECT_TRUE(
      SendRequest<RoomNameInfo>("/getroomname", request, a).data.roomName.starts_with("kr-1.2.3-GDd7_3-"));
  request.appVersion = "1.2.4";
  EXPECT_FALSE(SendRequest<RoomNameInfo>("/getroomname", request, a).success)
      << "players could use a made-up version to meet only their own second account";
  request.appVersion = "1.2.3";
  request.region = "moon";
  EXPECT_FALSE(SendRequest<RoomNameInfo>("/getroomname", request, a).success);
}

}  // namespace
}  // namespace Viza
