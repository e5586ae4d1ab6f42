#include "player/backend/clan_component.h"

#include <gtest/gtest.h>

#include "engine/json.h"
#include "fixtures/login_reply.h"
#include "fixtures/one_scene.h"
#include "online/accounts/account_client.h"
#include "player/backend/cloud_script_error.h"
#include "player/backend/play_fab_communicator.h"
#include "player/session/auth_manager.h"
#include "services/functions/server_functions.h"

namespace Viza {
namespace {

/// Replies to the client's requests in place of the server. Refuses the server function named in
/// `refusedFunction`.
class ClanOperations : public OneScene {
 protected:
  ClanOperations() {
    AuthManager::CreateInstance();  // needed to read the account
    AccountClient::Instance().SetTransport([this](const ServiceRequest& request, const auto& answer) {
      answer({200, MakeReply(MakeReplyText(request))});
    });
    AccountClient::Instance().Send(LoginWithCustomID());
    PlayFabCommunicator::TitlePlayerAccount = EntityKey{"M0", "title_player_account"};
    RunFrames(3);
  }

  std::string MakeReplyText(const ServiceRequest& request) {
    if (request.path.ends_with(LoginWithCustomID::kName)) return R"({"SessionTicket":"ticket"})";
    if (request.path.ends_with(ListMembership::kName))
      return groups ? R"({"Groups":[{"Group":{"Id":"G1","Type":"group"},"GroupName":"Owls"}]})" : "{}";
    if (request.path.ends_with(GetPlayerCombinedInfo::kName))
      return R"x({"InfoResultPayload":{"UserData":{"player":{"Value":"{}"},"hot_deal":{"Value":"{}"},
                  "free_diamond_deal":{"Value":"{\"nextTimestamp\":2000000000}"}}}})x";
    if (!request.path.ends_with(ExecuteCloudScript::kName)) return "{}";
    const auto call = ReadJson<ExecuteCloudScript>(request.body);
    calledFunctions.push_back(call->FunctionName);
    const JsonObject parameters = std::get<JsonObject>(*DecodeParameters(call->FunctionParameter));
    if (call->FunctionName == refusedFunction)
      return R"({"FunctionResult":{"success":false,"errorDetails":{"errorCode":7}}})";
    JsonObject result;
    if (call->FunctionName == "getClan") result = Clan();
    if (call->FunctionName == "getClanMembers") result.Add("Members", Details(parameters));
    if (call->FunctionName == "createClan") result.Add("groupEntity", ToJson(EntityKey{"G1", "group"}));
    if (call->FunctionName == "changeRole") {
      result.Add("targetUser", *parameters.Find("targetUser"));
      result.Add("newRoleId", *parameters.Find("destinationRoleId"));
    }
    JsonObject reply;
    reply.Add("success", true);
    reply.Add("result", std::move(result));
    return R"({"FunctionResult":)" + WriteJsonText(std::move(reply)) + "}";
  }

  JsonObject Clan() const {
    std::vector<ClanMember> all;
    for (int i = 0; i < members; ++i) {
      const std::string number = std::to_string(i);
      all.push_back({"P" + number, {"M" + number, "title_player_account"}, i == 0 ? "admins" : "members"});
    }
    return std::get<JsonObject>(ToJson(GetClanResponse{1, std::move(all), {.notice = "Hello"}, {}}));
  }
  static JsonValue Details(const JsonObject& parameters) {
    auto members = parameters.Get<std::vector<ClanMember>>("members");
    EXPECT_LE(members.size(), 10);
    for (ClanMember& member : members) member.player = PlayerData_Player{.nickname = "of " + member.MasterId};
    return ToJson(members);
  }

  /// The next three functions return callbacks that record the result as a single character: s for success, f
  /// for failure.
  std::function<void()> MakeSuccessRecorder() {
    return [this] { results += 's'; };
  }
  RequestCallback MakeResultRecorder() {
    return [this](RequestResult how) { results += how == RequestResult::Succeeded ? 's' : 'f'; };
  }
  ClanComponent::OnFailed MakeFailureRecorder() {
    return [this](const CloudScriptError&) { results += 'f'; };
  }
  std::string RunAndGetResults(Routine routine) {
    results.clear();
    Scene().StartRoutine(std::move(routine));
    RunFrames(40);
    return results;
  }
  void Load() {
    ClanComponent::Load();
    RunFrames(40);
    calledFunctions.clear();
  }

  bool groups = true;
  int members = 3;
  std::string refusedFunction, results;
  std::vector<std::string> calledFunctions;
};

TEST_F(ClanOperations, LoadTheOwnClanWithItsMembersDetails) {
  members = 41;
  ClanComponent::Load(MakeResultRecorder());
  RunFrames(40);
  EXPECT_EQ(results, "s");
  EXPECT_EQ(calledFunctions,
            (std::vector<std::string>{"getClan", "getClanMembers", "getClanMembers", "getClanMembers",
                                      "getClanMembers", "getClanMembers"}));
  const ClanData& clan = **ClanComponent::Data;
  EXPECT_EQ(clan.Info.notice, "Hello");
  EXPECT_EQ(clan.Members.Find("M40")->player->nickname, "of P40");
  EXPECT_TRUE(clan.IsAdmin());

  calledFunctions.clear();
  members = 42;
  ClanComponent::Refresh();
  ClanComponent::Refresh();
  RunFrames(10);
  EXPECT_EQ(calledFunctions, (std::vector<std::string>{"getClan", "getClan", "getClanMembers"}))
      << "the second call should replace the first one, and only request the new member";
  EXPECT_TRUE(clan.Members.Find("M41")->player && clan.Members.Find("M40")->player);

  groups = false;
  std::string order;
  Scene().EventBus().Subscribe(EventSourceTypes::LeftClan, [&] { order += "removed, "; });
  for (int i = 0; i < 2; ++i) ClanComponent::Load([&](RequestResult) { order += "loaded, "; });
  RunFrames(3);
  EXPECT_EQ(order, "removed, loaded, loaded, ") << "the lost clan should only be reported once";
  EXPECT_FALSE(ClanComponent::Joined());
}

/// The player's clan must be loaded even if the server refuses to send its details.
TEST_F(ClanOperations, LoadAClanWithUnreadableDetails) {
  refusedFunction = "getClan";
  ClanComponent::Load(MakeResultRecorder());
  RunFrames(10);
  EXPECT_EQ(results, "s");
  EXPECT_TRUE(ClanComponent::Joined());
}

/// Each operation must call exactly one of its callbacks, even if it fails. The player sees a spinner until
/// then.
TEST_F(ClanOperations, CallExactlyOneCallback) {
  const ClanMember member{"P1", {"M1", "title_player_account"}, "members"};
  const auto everything = [&]() -> std::vector<std::pair<std::string, std::function<Routine()>>> {
    using namespace ClanComponent;
    const SharedClan other = std::make_shared<ClanData>(EntityKey{"G2", "group"}, "Bears");
    return {
        {"getClan",
         [=, this] {
           return GetClanAsync(
               other->Key, "", [this](const auto&) { results += 's'; }, MakeFailureRecorder());
         }},
        {"applyClan", [=, this] { return Apply(other, MakeSuccessRecorder(), MakeFailureRecorder()); }},
        {"editClan", [=, this] { return Edit({}, MakeSuccessRecorder(), MakeFailureRecorder()); }},
        {"getApplicationList",
         [=, this] {
           return GetApplications([this](const auto&) { results += 's'; }, MakeFailureRecorder());
         }},
        {"getBlockList",
         [=, this] { return GetBlocks([this](const auto&) { results += 's'; }, MakeFailureRecorder()); }},
        {"acceptClan", [=, this] { return Accept({}, MakeSuccessRecorder(), MakeFailureRecorder()); }},
        {"rejects", [=, this] { return Rejects({{}}, MakeSuccessRecorder(), MakeFailureRecorder()); }},
        {"unblocks", [=, this] { return Unblocks({{}}, MakeSuccessRecorder(), MakeFailureRecorder()); }},
        {"changeRole",
         [=, this] { return MemberToCo_admin(member, MakeSuccessRecorder(), MakeFailureRecorder()); }},
        {"banClan", [=, this] { return Ban(member, MakeSuccessRecorder(), MakeFailureRecorder()); }},
        {"kickoutClan", [=, this] { return Kickout(member, MakeSuccessRecorder(), MakeFailureRecorder()); }},
        {"leaveClan", [=, this] { return Leave(MakeSuccessRecorder(), MakeFailureRecorder()); }},
        {"deleteClan", [=, this] { return Delete(MakeSuccessRecorder(), MakeFailureRecorder()); }},
        {"joinClan",
         [=, this] { return Join(other->Key, "Bears", MakeSuccessRecorder(), MakeFailureRecorder()); }},
        {"createClan", [=, this] { return Create({}, MakeSuccessRecorder(), MakeFailureRecorder()); }}};
  };
  for (const auto& [function, operation] : everything()) {
    Load();
    refusedFunction = function;
    EXPECT_EQ(RunAndGetResults(operation()), "f") << function << " should fail when the server refuses it";
    refusedFunction.clear();
    EXPECT_EQ(RunAndGetResults(operation()), "s") << function;
    EXPECT_NE(std::ranges::find(calledFunctions, function), calledFunctions.end());
  }
  ClanComponent::RemoveCache();
  for (const auto& [function, operation] : everything()) {
    const bool needsClan = function != "getClan" && function != "applyClan" && function != "editClan" &&
                           function != "joinClan" && function != "createClan";
    if (needsClan) EXPECT_EQ(RunAndGetResults(operation()), "f") << function << " should fail without a clan";
  }
}

/// The client updates its data after a successful call, even if later calls fail or the screen has been
/// closed.
TEST_F(ClanOperations, UpdateMembershipDespiteInterruptions) {
  refusedFunction = "getClan";
  EXPECT_EQ(RunAndGetResults(
                ClanComponent::Join({"G1", "group"}, "Owls", MakeSuccessRecorder(), MakeFailureRecorder())),
            "s");
  EXPECT_TRUE(ClanComponent::IsMyClanByName("Owls"));
  refusedFunction.clear();

  results.clear();
  RoutineHandle leaving;
  Scene().StartRoutine(ClanComponent::Leave(MakeSuccessRecorder(), MakeFailureRecorder()), leaving);
  leaving.Stop();
  RunFrames(5);
  EXPECT_EQ(results, "") << "the screen has closed, so no callback should run";
  EXPECT_FALSE(ClanComponent::Joined());
}

TEST_F(ClanOperations, TransferClanLeadership) {
  Load();
  const SharedClan clan = ClanComponent::Data;
  const auto heir = [&]() -> ClanMember& { return *clan->Members.Find("M1"); };
  EXPECT_EQ(
      RunAndGetResults(ClanComponent::Co_adminToAdmin(heir(), MakeSuccessRecorder(), MakeFailureRecorder())),
      "f")
      << "the member has to become a co-admin first";
  EXPECT_TRUE(calledFunctions.empty());
  EXPECT_EQ(
      RunAndGetResults(ClanComponent::MemberToCo_admin(heir(), MakeSuccessRecorder(), MakeFailureRecorder())),
      "s");
  EXPECT_EQ(
      RunAndGetResults(ClanComponent::Co_adminToAdmin(heir(), MakeSuccessRecorder(), MakeFailureRecorder())),
      "s");
  EXPECT_TRUE(heir().EqualRole(ClanRoles::admins));
  EXPECT_EQ(clan->MyRole(), ClanRoles::co_admins);
}

}  // namespace
}  // namespace Viza
