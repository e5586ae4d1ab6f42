#include "services/clans/clans.h"
#include "records/clans/clan_records.h"
#include "records/player_keys.h"
#include "rules/constants/lobby.h"
#include "rules/rewards/reward_type.h"
#include "services/one_player.h"

namespace Viza {

class ClansTest : public OnePlayer {
 protected:
  struct Player {
    std::string id, ticket;
    EntityKey key;
  };

  ClansTest() : leader(CreatePlayer("leader")), second(CreatePlayer("second")), third(CreatePlayer("third")) {
    CallFunction(leader, "testGrant", WriteJson(MailReward{.type = RewardType::Coin, .amount = 50'000}));
  }

  Player CreatePlayer(const std::string& name) {
    const LoginResult login = SignIn(name);
    const Player person{login.PlayFabId, login.SessionTicket, login.EntityToken->Entity};
    SetTrophies(person, 0);
    return person;
  }
  void SetTrophies(const Player& person, int trophies) {
    ticket = person.ticket;
    Write(PlayerDataKey::player,
          PlayerData_Player{.nickname = person.id, .battle_trophy = trophies, .push_token = "secret"});
  }

  /// Calls a server function as `person`. By default, the parameters contain the key of `clan`. Returns the
  /// error code if the server refuses, otherwise 0.
  int CallFunction(const Player& person, const std::string& function, const std::string& parameters = "") {
    ticket = person.ticket;
    reply = Call(function, parameters.empty() ? MakeClanParameters() : parameters);
    if (reply.Get<bool>("success")) return 0;
    const auto details = reply.Get<JsonObject>("errorDetails");
    const int code = details.Get<JsonObject>("clanErrorInfo").Get<int>("errorCode");
    return code != 0 ? code
                     : details.Get<JsonObject>("apiErrorInfo")
                           .Get<JsonObject>("apiError")
                           .Get<int>("errorCode", -1);
  }
  int CallFunction(const Player& person, const std::string& function, const Player& target) {
    return CallFunction(person, function, MakeClanParameters(R"("targetUser":)" + WriteJson(target.key)));
  }
  int ChangeRole(const Player& person, const Player& target, const std::string& from, const std::string& to) {
    return CallFunction(person, "changeRole",
                        R"({"groupEntity":)" + WriteJson(clan) + R"(,"targetUser":)" + WriteJson(target.key) +
                            R"(,"originRoleId":")" + from + R"(","destinationRoleId":")" + to + R"("})");
  }
  std::string MakeClanParameters(const std::string& more = "") const {
    return R"({"groupKey":)" + WriteJson(clan) + (more.empty() ? "" : "," + more) + "}";
  }

  using OnePlayer::SendRequest;
  template <class Request>
  auto SendRequest(const Player& person, const Request& request) {
    ticket = person.ticket;
    return SendRequest(request);
  }
  int CreateClan(const Player& founder, CreateClanArgs args) {
    const int refusal = CallFunction(founder, "createClan", WriteJson(args));
    if (refusal == 0) clan = reply.Get<JsonObject>("result").Get<EntityKey>("groupEntity");
    return refusal;
  }
  GetClanResponse GetClan(const EntityKey& key) {
    CallFunction(third, "getClan", R"({"groupKey":)" + WriteJson(key) + "}");
    return reply.Get<GetClanResponse>("result");
  }
  /// Returns the clan's members and their roles, such as "leader:admins second:members ".
  std::string ListMembers() {
    std::string text;
    for (const ClanMember& member : GetClan(clan).Members)
      for (const auto& [person, name] :
           {std::pair(&leader, "leader"), {&second, "second"}, {&third, "third"}})
        if (member.MasterId == person->id) text += std::string(name) + ":" + member.RoleId + " ";
    return text;
  }

  /// Requests a page of clans and returns their names.
  std::string ListClans(const std::string& request) {
    ticket = third.ticket;
    const auto answer = services.Handle({"/rooms/clan", ticket, PercentEncode(request)}, now);
    const auto page = std::get<JsonObject>(ParseJson(answer.body).value).Get<GetClanListResponse>("data");
    nextPageKey = page.ExclusiveStartKey;
    std::string names;
    for (const ClanLeafletInfo& leaflet : page.Data) names += leaflet.Name + ",";
    return names;
  }

  JsonObject reply;
  ClanListStartKey nextPageKey;
  EntityKey clan;
  Player leader, second, third;
};

static int ToInt(ClanErrorCode code) { return static_cast<int>(code); }

TEST_F(ClansTest, AreFoundedForCoins) {
  EXPECT_EQ(CreateClan(leader, {.type = "PublicApply",
                                .name = " Night Owls ",
                                .notice = "Hoo",
                                .emblemIndex = 3,
                                .emblemColor = "12AB00",
                                .requiredTrophies = 2'000,
                                .language = "German"}),
            0);
  EXPECT_EQ(Balance("CO"), 30'000);
  const ClanInfoObject info = GetClan(clan).Info;
  EXPECT_EQ(WriteJson(info), R"({"type":"PublicApply","notice":"Hoo","emblemIndex":3,"emblemColor":"12AB00",)"
                             R"("requiredTrophies":2000,"language":"German","activePoints":0})");
  EXPECT_EQ(ListMembers(), "leader:admins ");
  EXPECT_EQ(CreateClan(leader, {.name = "Another"}), ToInt(ClanErrorCode::JoinedAlready));
  EXPECT_EQ(CreateClan(second, {.name = "night owls"}),
            static_cast<int>(AccountErrorCode::GroupNameNotAvailable));
  EXPECT_EQ(CreateClan(second, {.name = "Too poor"}), -1);
}

struct RefusedClan {
  const char* problem;
  CreateClanArgs args;
  int refusal = ToInt(ClanErrorCode::FailedSetInfoObject);
};
TEST_F(ClansTest, RefuseInvalidNamesAndSettings) {
  const int badNameError = static_cast<int>(AccountErrorCode::GroupNameNotAvailable);
  const RefusedClan clans[] = {
      {"no name", {.name = ""}, ToInt(ClanErrorCode::NeedClanName)},
      {"only spaces", {.name = "  "}, ToInt(ClanErrorCode::NeedClanName)},
      {"21 letters", {.name = "abcdefghijklmnopqrstu"}, badNameError},
      {"only invisible characters", {.name = "\u200B\u200B"}, badNameError},
      {"two spaces between words", {.name = "a  b"}, badNameError},
      {"a line break", {.name = "a\nb"}, badNameError},
      {"a noncharacter", {.name = "Owls\uFDD0"}, badNameError},
      {"notice too long", {.name = "A", .notice = std::string(201, 'x')}},
      {"unknown type", {.type = "Private", .name = "A"}},
      {"unknown emblem", {.name = "A", .emblemIndex = kClanEmblemCount}},
      {"invalid colour", {.name = "A", .emblemColor = "</b>12"}},
      {"impossible number of trophies", {.name = "A", .requiredTrophies = 1'000'000}},
      {"invalid language", {.name = "A", .language = "None"}}};
  for (const RefusedClan& clan : clans)
    EXPECT_EQ(CreateClan(leader, clan.args), clan.refusal) << clan.problem;
  EXPECT_EQ(Balance("CO"), 50'000);
  EXPECT_EQ(CreateClan(leader, {.name = "\uBC24\uC758 \uC62C\uBE7C\uBBF8"}), 0)
      << "letters of other scripts should be allowed";
}

TEST_F(ClansTest, RequireEnoughTrophiesToJoin) {
  CreateClan(leader, {.name = "Owls", .requiredTrophies = 1'000});
  EXPECT_EQ(CallFunction(second, "joinClan"), ToInt(ClanErrorCode::NotEnoughTrophies));
  SetTrophies(second, 1'000);
  EXPECT_EQ(CallFunction(second, "applyClan"), ToInt(ClanErrorCode::ApplicationNotAllowed))
      << "the clan is open to everyone";
  EXPECT_EQ(CallFunction(second, "joinClan"), 0);
  EXPECT_EQ(CallFunction(second, "joinClan"), ToInt(ClanErrorCode::JoinedAlready));
  EXPECT_EQ(ListMembers(), "leader:admins second:members ");
  const auto membership = SendRequest(second, ListMembership{});
  ASSERT_EQ(membership.Groups.size(), 1u);
  EXPECT_EQ(membership.Groups[0].Group.Id, clan.Id);
  EXPECT_EQ(membership.Groups[0].GroupName, "Owls");
  EXPECT_TRUE(SendRequest(third, ListMembership{}).Groups.empty());
}

TEST_F(ClansTest, AreFullAtTheirLimit) {
  CreateClan(leader, {.type = "PublicApply", .name = "Owls"});
  EXPECT_EQ(CallFunction(second, "applyClan"), 0);
  for (int i = 2; i <= Constants::MaxClanMembers; ++i) {
    const Player member = CreatePlayer("member " + std::to_string(i));
    CallFunction(member, "applyClan");
    ASSERT_EQ(CallFunction(leader, "acceptClan", member), 0);
  }
  EXPECT_EQ(CallFunction(leader, "acceptClan", second), ToInt(ClanErrorCode::MembersAreFull))
      << "the clan is full by now";
  EXPECT_EQ(CallFunction(third, "applyClan"), ToInt(ClanErrorCode::MembersAreFull));
  EXPECT_EQ(ListClans(R"({"data":{"method":"recommended"}})"), "") << "a full clan should not be recommended";
}

TEST_F(ClansTest, AcceptApplicants) {
  CreateClan(leader, {.type = "PublicApply", .name = "Owls"});
  EXPECT_EQ(CallFunction(second, "joinClan"), ToInt(ClanErrorCode::ApplicationIsNeeded));
  for (const Player& person : {second, third}) EXPECT_EQ(CallFunction(person, "applyClan"), 0);
  EXPECT_EQ(CallFunction(second, "applyClan"), ToInt(ClanErrorCode::AlreadyApplied));
  EXPECT_EQ(GetClan(clan).Applications, (std::vector{second.key.Id, third.key.Id}));
  EXPECT_EQ(CallFunction(second, "acceptClan", second), ToInt(ClanErrorCode::NotClanMember))
      << "applicants must not accept themselves";
  EXPECT_EQ(CallFunction(leader, "acceptClan", second), 0);
  EXPECT_EQ(CallFunction(second, "acceptClan", third), ToInt(ClanErrorCode::MembersDenied));
  EXPECT_EQ(CallFunction(leader, "rejects",
                         MakeClanParameters(R"("titlePlayerAccounts":[)" + WriteJson(third.key) + "]")),
            0);
  EXPECT_NE(CallFunction(leader, "acceptClan", third), 0);
  EXPECT_EQ(ListMembers(), "leader:admins second:members ");
  EXPECT_TRUE(GetClan(clan).Applications.empty());
}

TEST_F(ClansTest, IgnoreExpiredApplications) {
  CreateClan(leader, {.type = "PublicApply", .name = "Owls"});
  EXPECT_EQ(CallFunction(second, "applyClan"), 0);
  EXPECT_EQ(CallFunction(third, "applyClan"), 0);
  CallFunction(third, "testGrant", WriteJson(MailReward{.type = RewardType::Coin, .amount = 20'000}));
  EXPECT_EQ(CallFunction(third, "createClan", R"({"name":"Larks"})"), 0);
  EXPECT_EQ(GetClan(clan).Applications, std::vector{second.key.Id})
      << "the other applicant has founded a clan";
  now += 7 * 86'400 - 1;  // applications and sessions last seven days, so the players sign in again below
  EXPECT_EQ(CallFunction(second, "applyClan"), ToInt(ClanErrorCode::AlreadyApplied));
  now += 1;
  for (Player* person : {&leader, &second})
    person->ticket = SignIn(person == &leader ? "leader" : "second").SessionTicket;
  EXPECT_NE(CallFunction(leader, "acceptClan", second), 0);
  EXPECT_EQ(CallFunction(second, "applyClan"), 0);
}

/// A stranger creates accounts that apply to the clan. Other players must still be able to apply, and those
/// who have played must stay on the list.
TEST_F(ClansTest, KeepTheApplicantsWithTheMostTrophies) {
  constexpr std::size_t kMaxApplications = 100;
  CreateClan(leader, {.type = "PublicApply", .name = "Owls"});
  const auto applyFromNewAccounts = [&](const std::string& names) {
    for (std::size_t i = 0; i < kMaxApplications; ++i)
      CallFunction(CreatePlayer(names + std::to_string(i)), "applyClan");
  };
  const Player banned = CreatePlayer("banned");
  EXPECT_EQ(CallFunction(banned, "applyClan"), 0);
  EXPECT_EQ(CallFunction(leader, "acceptClan", banned), 0);
  EXPECT_EQ(CallFunction(leader, "banClan", banned), 0);
  SetTrophies(second, 20);
  EXPECT_EQ(CallFunction(second, "applyClan"), 0);
  applyFromNewAccounts("stranger ");
  now += 1;
  EXPECT_EQ(CallFunction(third, "applyClan"), 0) << "players without trophies should be able to apply, too";
  const std::vector<std::string> applicants = GetClan(clan).Applications;
  ASSERT_EQ(applicants.size(), kMaxApplications);
  EXPECT_EQ(applicants[0], second.key.Id);
  EXPECT_EQ(applicants[1], third.key.Id);

  for (std::size_t i = 0; i < kMaxApplications; ++i) {
    const Player expert = CreatePlayer("expert " + std::to_string(i));
    SetTrophies(expert, 1'000);
    EXPECT_EQ(CallFunction(expert, "applyClan"), 0);
  }
  EXPECT_EQ(CallFunction(third, "applyClan"), ToInt(ClanErrorCode::ApplicationNotAllowed));
  EXPECT_EQ(CallFunction(banned, "applyClan"), ToInt(ClanErrorCode::Banned))
      << "applications should only replace other applications";
  now += 7 * 86'400;
  EXPECT_EQ(CallFunction(CreatePlayer("newcomer"), "applyClan"), 0)
      << "expired applications should make room";
}

/// One player creates accounts, and lets them win trophies and apply to the clan.
TEST_F(ClansTest, KeepApplicantsFromOtherAddresses) {
  CreateClan(leader, {.type = "PublicApply", .name = "Owls"});
  // The server knows no addresses of applicants from before version 1.1.
  const Player early[] = {CreatePlayer("early"), CreatePlayer("also early")};
  for (const Player& person : early) EXPECT_EQ(CallFunction(person, "applyClan"), 0);
  address = "10.0.0.1";
  EXPECT_EQ(CallFunction(second, "applyClan"), 0);
  address = "10.0.0.2";
  for (int i = 0; i < 101; ++i) {
    const Player expert = CreatePlayer("expert " + std::to_string(i));
    SetTrophies(expert, 1'000);
    EXPECT_EQ(CallFunction(expert, "applyClan"), 0);
    now += 1;
  }
  address = "10.0.0.3";
  EXPECT_EQ(CallFunction(third, "applyClan"), 0);
  const std::vector<std::string> applicants = GetClan(clan).Applications;
  ASSERT_EQ(applicants.size(), 100u);
  EXPECT_EQ(applicants[1], third.key.Id) << "the leader should see them among the first";
  EXPECT_EQ(applicants[2], second.key.Id);
  EXPECT_EQ(applicants[3], early[0].key.Id);
  EXPECT_EQ(applicants[4], early[1].key.Id);
}

TEST(Clans, KeepApplicationsWhileTheClockIsAhead) {
  constexpr std::int64_t kDay = 86'400, kNow = 1'700'000'000;
  Database database({}, Durability::LosesNothing);
  database.RunScript(
      "CREATE TABLE players(id INTEGER PRIMARY KEY, playfab_id TEXT, title_id TEXT);"
      "CREATE TABLE documents(player INTEGER, key TEXT, value TEXT);"
      "INSERT INTO players VALUES(1, '', ''), (2, '', ''), (3, '', ''), (4, '', '')");
  Clans::EnsureTables(database);
  Clans clans(database);
  ASSERT_TRUE(clans.TryCreate({.id = "Owls", .name = "Owls"}, 1, kNow));
  clans.TryApply("Owls", 2, kNow);
  clans.TryApply("Owls", 3, kNow + 8 * kDay);
  EXPECT_EQ(clans.GetOutsiders("Owls", ClanOutsider::Applied, kNow).size(), 2u);
  clans.TryApply("Owls", 4, kNow + 30 * kDay);
  Rows rows = database.Query("SELECT count(*) FROM clan_outsiders");
  EXPECT_TRUE(rows.Next() && rows.Int(0) == 1) << "expired applications should be deleted in the end";
}

TEST_F(ClansTest, RejectedPlayersCanApplyAgainAfterADay) {
  CreateClan(leader, {.type = "PublicApply", .name = "Owls"});
  const auto rejectSecond = [&] {
    return CallFunction(leader, "rejects",
                        MakeClanParameters(R"("titlePlayerAccounts":[)" + WriteJson(second.key) + "]"));
  };
  EXPECT_EQ(rejectSecond(), 0);
  EXPECT_EQ(CallFunction(second, "applyClan"), 0)
      << "the player hadn't applied when the leader rejected them";
  EXPECT_EQ(rejectSecond(), 0);
  EXPECT_EQ(CallFunction(second, "applyClan"), ToInt(ClanErrorCode::ApplicationNotAllowed));
  now += 30 * 3'600;
  EXPECT_EQ(CallFunction(second, "applyClan"), 0);
}

TEST_F(ClansTest, KickAndBanMembersByRole) {
  CreateClan(leader, {.name = "Owls"});
  for (const Player& person : {second, third}) CallFunction(person, "joinClan");
  EXPECT_EQ(CallFunction(second, "kickoutClan", third), ToInt(ClanErrorCode::MembersDenied));
  EXPECT_EQ(ChangeRole(leader, second, "members", "co_admins"), 0);
  EXPECT_EQ(CallFunction(second, "kickoutClan", leader), ToInt(ClanErrorCode::AdminDenied));
  EXPECT_EQ(CallFunction(second, "kickoutClan", second), ToInt(ClanErrorCode::MembersDenied));
  EXPECT_EQ(CallFunction(second, "kickoutClan", third), 0);
  EXPECT_EQ(CallFunction(third, "joinClan"), 0) << "a player who was kicked out, but not banned, may return";
  EXPECT_EQ(CallFunction(second, "banClan", third), 0);
  EXPECT_EQ(CallFunction(third, "joinClan"), ToInt(ClanErrorCode::Banned));
  EXPECT_EQ(CallFunction(third, "getBlockList"), ToInt(ClanErrorCode::NotClanMember));
  ASSERT_EQ(CallFunction(leader, "getBlockList"), 0);
  const auto blocked = reply.Get<JsonObject>("result").Get<std::vector<ClanBlockUser>>("blockUsers");
  ASSERT_EQ(blocked.size(), 1u);
  EXPECT_EQ(blocked[0].MasterId, third.id);
  EXPECT_EQ(CallFunction(leader, "unblocks",
                         MakeClanParameters(R"("titlePlayerAccounts":[)" + WriteJson(third.key) + "]")),
            0);
  EXPECT_EQ(CallFunction(third, "joinClan"), 0);
}

/// A stranger who joins and leaves again and again would fill the chat. Members can only ban players who are
/// in the clan.
TEST_F(ClansTest, BlockPlayersWhoKeepLeaving) {
  CreateClan(leader, {.name = "Owls"});
  for (int day = 0; day < 3; ++day, now += 86'400) {
    EXPECT_EQ(CallFunction(second, "joinClan"), 0) << "players may leave every day";
    EXPECT_EQ(CallFunction(second, "leaveClan"), 0);
  }
  for (int i = 0; i < 5; ++i) {
    EXPECT_EQ(CallFunction(second, "joinClan"), 0) << "players may change their mind";
    EXPECT_EQ(CallFunction(second, "leaveClan"), 0);
  }
  EXPECT_EQ(CallFunction(second, "joinClan"), ToInt(ClanErrorCode::Banned));
  EXPECT_EQ(CallFunction(third, "joinClan"), 0);
  EXPECT_EQ(CallFunction(leader, "unblocks",
                         MakeClanParameters(R"("titlePlayerAccounts":[)" + WriteJson(second.key) + "]")),
            0);
  for (int i = 0; i < 5; ++i) {
    EXPECT_EQ(CallFunction(second, "joinClan"), 0) << "the leader has forgiven them";
    EXPECT_EQ(CallFunction(second, "leaveClan"), 0);
  }
  EXPECT_EQ(CallFunction(second, "joinClan"), ToInt(ClanErrorCode::Banned));
  now += 30 * 3'600;
  EXPECT_EQ(CallFunction(second, "joinClan"), 0) << "the block should end after about a day";
}

/// The server's clock is days ahead for some time. What happened then must not keep players out of the clan
/// until that date.
TEST_F(ClansTest, ForgetBlocksFromTheFuture) {
  CreateClan(leader, {.name = "Owls"});
  const auto joinAndLeave = [&](const Player& person, int times) {
    for (int i = 0; i < times; ++i) {
      EXPECT_EQ(CallFunction(person, "joinClan"), 0);
      EXPECT_EQ(CallFunction(person, "leaveClan"), 0);
    }
  };
  now += 5 * 86'400;
  joinAndLeave(second, 2);
  joinAndLeave(third, 5);
  EXPECT_EQ(CallFunction(third, "joinClan"), ToInt(ClanErrorCode::Banned));
  now -= 5 * 86'400;
  joinAndLeave(second, 2);
  EXPECT_EQ(CallFunction(second, "joinClan"), 0);
  EXPECT_EQ(CallFunction(third, "joinClan"), 0);
}

TEST_F(ClansTest, BlockPlayersOnlyInTheClanThatTheyKeepLeaving) {
  CallFunction(third, "testGrant", WriteJson(MailReward{.type = RewardType::Coin, .amount = 20'000}));
  CreateClan(third, {.name = "Larks"});
  const EntityKey larks = clan;
  CreateClan(leader, {.name = "Owls"});
  const auto joinAndLeave = [&](int times) {
    for (int i = 0; i < times; ++i) {
      EXPECT_EQ(CallFunction(second, "joinClan"), 0);
      EXPECT_EQ(CallFunction(second, "leaveClan"), 0);
    }
  };
  joinAndLeave(5);
  clan = larks;
  joinAndLeave(2);
}

TEST_F(ClansTest, CannotBeManagedByOtherClans) {
  CallFunction(third, "testGrant", WriteJson(MailReward{.type = RewardType::Coin, .amount = 20'000}));
  CreateClan(third, {.name = "Larks"});
  CreateClan(leader, {.name = "Owls"});
  CallFunction(second, "joinClan");
  for (const char* function : {"editClan", "deleteClan", "leaveClan", "getApplicationList", "getBlockList"})
    EXPECT_EQ(CallFunction(third, function), ToInt(ClanErrorCode::NotClanMember)) << function;
  for (const char* function : {"kickoutClan", "banClan", "acceptClan"})
    EXPECT_EQ(CallFunction(third, function, second), ToInt(ClanErrorCode::NotClanMember)) << function;
  EXPECT_EQ(ListMembers(), "leader:admins second:members ");
}

TEST_F(ClansTest, ChangeRolesStepByStep) {
  CreateClan(leader, {.name = "Owls"});
  for (const Player& person : {second, third}) CallFunction(person, "joinClan");
  EXPECT_EQ(ChangeRole(second, second, "members", "co_admins"), ToInt(ClanErrorCode::MembersDenied));
  EXPECT_EQ(ChangeRole(leader, second, "members", "admins"), ToInt(ClanErrorCode::UnchangeableRoleId));
  EXPECT_EQ(ChangeRole(leader, second, "members", "kings"), ToInt(ClanErrorCode::InvalidRoleId));
  EXPECT_EQ(ChangeRole(leader, leader, "admins", "members"), ToInt(ClanErrorCode::UnchangeableRoleId));
  EXPECT_EQ(ChangeRole(leader, second, "members", "co_admins"), 0);
  EXPECT_EQ(reply.Get<JsonObject>("result").Get<EntityKey>("targetUser").Id, second.key.Id);
  EXPECT_EQ(reply.Get<JsonObject>("result").Get<std::string>("newRoleId"), "co_admins");
  EXPECT_EQ(ChangeRole(leader, second, "members", "co_admins"), ToInt(ClanErrorCode::UnchangeableRoleId));
  EXPECT_EQ(ChangeRole(leader, second, "co_admins", "admins"), 0);
  EXPECT_EQ(ListMembers(), "leader:co_admins second:admins third:members ");
  for (const char* function : {"deleteClan", "editClan"})
    EXPECT_EQ(CallFunction(leader, function), ToInt(ClanErrorCode::MembersDenied))
        << "this player is no longer the leader";
  EXPECT_EQ(CallFunction(second, "editClan", MakeClanParameters(R"("notice":"New","name":"Hawks")")), 0);
  const GetClanResponse seen = GetClan(clan);
  EXPECT_EQ(seen.Info.notice, "New");
  EXPECT_EQ(seen.ProfileVersion, 2);
  EXPECT_EQ(SendRequest(third, ListMembership{}).Groups[0].GroupName, "Owls") << "a clan must keep its name";
}

TEST_F(ClansTest, AlwaysHaveALeader) {
  CreateClan(leader, {.name = "Owls"});
  for (const Player& person : {second, third}) CallFunction(person, "joinClan");
  ChangeRole(leader, third, "members", "co_admins");
  EXPECT_EQ(CallFunction(leader, "leaveClan"), ToInt(ClanErrorCode::AdminDenied));
  CallFunction(leader, "delete", "{}");
  EXPECT_EQ(ListMembers(), "leader:admins second:members third:co_admins ")
      << "the leader has to choose a successor first";
  ChangeRole(leader, third, "co_admins", "admins");
  EXPECT_EQ(CallFunction(leader, "leaveClan"), 0);
  EXPECT_EQ(ListMembers(), "second:members third:admins ");
}

TEST_F(ClansTest, HidePrivateDataOfPlayers) {
  CreateClan(leader, {.type = "PublicApply", .name = "Owls"});
  CallFunction(second, "applyClan");
  ASSERT_EQ(CallFunction(
                third, "getClanMembers",
                R"({"members":[{"MasterId":")" + leader.id + R"("},{"MasterId":")" + second.id + R"("}]})"),
            0);
  const auto members = reply.Get<JsonObject>("result").Get<std::vector<ClanMember>>("Members");
  ASSERT_EQ(members.size(), 1u) << "the other player isn't a member";
  EXPECT_EQ(members[0].player->nickname, leader.id);
  EXPECT_EQ(WriteJsonText(reply).find("secret"), std::string::npos);

  const std::string parameters =
      R"({"manageUsers":[{"MasterId":")" + second.id + R"("},{"MasterId":")" + third.id + R"("}]})";
  EXPECT_EQ(CallFunction(third, "getManageUsers", parameters), ToInt(ClanErrorCode::NotClanMember));
  ASSERT_EQ(CallFunction(leader, "getManageUsers", parameters), 0);
  const auto users = reply.Get<JsonObject>("result").Get<std::vector<ClanManageUser>>("manageUsers");
  ASSERT_EQ(users.size(), 1u) << "the other player hasn't applied";
  EXPECT_EQ(users[0].player->nickname, second.id);
  EXPECT_EQ(WriteJsonText(reply).find("secret"), std::string::npos);
}

TEST_F(ClansTest, UpdateLastLoginWhileTheGameStaysOpen) {
  CreateClan(leader, {.name = "Owls"});
  constexpr int kDay = 86'400;
  const auto daysAway = [&] {
    CallFunction(third, "getClanMembers", R"({"members":[{"MasterId":")" + leader.id + R"("}]})");
    const auto members = reply.Get<JsonObject>("result").Get<std::vector<ClanMember>>("Members");
    const auto seen = TimeHelper::ToDateTimeIso8601Format(members.at(0).LastLogin);
    return (now - TimeHelper::ToTimestamp(seen)) / kDay;
  };
  CallFunction(leader, "updateAfterLogin", "{}");
  now += 6 * kDay;
  EXPECT_EQ(daysAway(), 6);
  CallFunction(leader, "updateInbox", "{}");
  EXPECT_EQ(daysAway(), 0);
}

TEST_F(ClansTest, AreListedInPages) {
  for (int i = 0; i < 23; ++i) {
    const Player founder = CreatePlayer("founder " + std::to_string(i));
    CallFunction(founder, "testGrant", WriteJson(MailReward{.type = RewardType::Coin, .amount = 20'000}));
    CreateClan(founder, {.name = "Clan " + std::to_string(i),
                         .requiredTrophies = i == 5 ? 3'000 : 0,
                         .language = i == 7 ? "Korean" : "All"});
  }
  CallFunction(second, "joinClan");  // joins `clan`, which was founded last
  const std::string player = R"("method":"recommended","requiredTrophies":2000,"language":"English")";
  const std::string first = ListClans(R"({"data":{)" + player + "}}");
  EXPECT_EQ(std::ranges::count(first, ','), 20);
  EXPECT_TRUE(first.starts_with("Clan 22,")) << "the largest clan should come first";
  const std::string rest =
      ListClans(R"({"data":{)" + player + R"(,"exclusiveStartKey":)" + WriteJson(nextPageKey) + "}}");
  EXPECT_EQ(std::ranges::count(rest, ','), 2) << "one clan requires more trophies";
  EXPECT_TRUE(rest.ends_with("Clan 7,")) << "a clan with another language should come last";
  EXPECT_EQ(nextPageKey.id, "");
  EXPECT_EQ(ListClans(R"({"data":{"method":"like","name":"CLAN 1"}})").find("Clan 2,"), std::string::npos);
  EXPECT_EQ(ListClans(R"({"data":{"method":"like","name":"%' OR 1=1 --"}})"), "");
}

TEST_F(ClansTest, CompareNamesCaseInsensitively) {
  CreateClan(leader, {.name = "Москва Élan"});
  EXPECT_EQ(ListClans(R"({"data":{"method":"like","name":"москва é"}})"), "Москва Élan,");
  CallFunction(second, "testGrant", WriteJson(MailReward{.type = RewardType::Coin, .amount = 20'000}));
  EXPECT_EQ(CreateClan(second, {.name = "МОСКВА élan"}),
            static_cast<int>(AccountErrorCode::GroupNameNotAvailable));
}

}  // namespace Viza
