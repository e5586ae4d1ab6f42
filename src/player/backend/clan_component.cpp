#include "player/backend/clan_component.h"

#include "core/objects/persistent_singleton.h"
#include "core/scenes/spotlight.h"
#include "engine/json.h"
#include "online/accounts/account_client.h"
#include "player/backend/clan_calls.h"
#include "player/backend/play_fab_communicator.h"
#include "player/backend/room_service_request.h"
#include "player/player_data.h"

namespace Viza {

bool ClanComponent::IsMyClan(const std::string& id) {
  return !id.empty() && Joined() && (*Data)->Key.Id == id;
}
bool ClanComponent::IsMyClanByName(const std::string& name) {
  return !name.empty() && Joined() && (*Data)->Name == name;
}

// ---- Server functions

Routine AskClanFunction(std::string function, JsonObject parameters, std::shared_ptr<ClanAnswer> answer,
                        std::function<void(const JsonObject&)> follow) {
  co_await PlayFabCommunicator::RunCloudScriptAsync(
      std::move(function), std::move(parameters), true,
      [answer, follow = std::move(follow)](const JsonObject& result) {
        answer->result = result;
        Run(follow, result);
      },
      [answer](const CloudScriptError& error) { answer->error = error; });
}

Routine RunClanFunction(std::string function, JsonObject parameters,
                        std::function<void(const JsonObject&)> follow, std::function<void()> onSuccess,
                        ClanComponent::OnClanFailed onFailed) {
  const auto answer = std::make_shared<ClanAnswer>();
  co_await AskClanFunction(std::move(function), std::move(parameters), answer, std::move(follow));
  answer->error ? onFailed(*answer->error) : onSuccess();
}

JsonObject ForGroup(const EntityKey& clan) {
  JsonObject parameters;
  parameters.Add("groupKey", ToJson(clan));
  return parameters;
}

// ---- Looking at a clan

static Routine GetClanMembersAsync(SharedClan clan, std::vector<ClanMember> members,
                                   std::shared_ptr<ClanAnswer> answer) {
  for (const std::vector<ClanMember>& part : InTens(members)) {
    JsonObject parameters;
    parameters.Add("members", ToJson(part));
    co_await AskClanFunction("getClanMembers", std::move(parameters), answer);
    if (answer->error) co_return;
    clan->UpdateMembers(answer->result.Get<std::vector<ClanMember>>("Members"));
  }
}

Routine ClanComponent::GetClanAsync(EntityKey clan, std::string name,
                                    std::function<void(SharedClan)> onSuccess, OnClanFailed onFailed) {
  const auto data = std::make_shared<ClanData>(clan, std::move(name));
  const auto answer = std::make_shared<ClanAnswer>();
  co_await AskClanFunction("getClan", ForGroup(clan), answer);
  const auto response = FromJson<GetClanResponse>(answer->result);
  if (!response && !answer->error) answer->error.emplace();
  if (!answer->error) {
    data->SetupClanResponse(*response);
    co_await GetClanMembersAsync(data, response->Members, answer);
  }
  answer->error ? onFailed(*answer->error) : onSuccess(data);
}

// ---- The player's own

/// Lets the own clan arrive whatever screen is open.
class ClanLoader : public PersistentSingleton<ClanLoader> {};

/// Grows whenever the player may belong elsewhere: what was asked before doesn't count any more.
static PerWorld<int> s_membership;

void ClanComponent::RemoveCache() {
  ++*s_membership;
  (*Data).reset();
}

void ClanComponent::DeletedByAdmin() {
  RemoveCache();
  if (BaseScene* scene = Spotlight::sceneCommand()) scene->EventBus().Input(EventSourceTypes::LeftClan);
}

static void TakeOver(int membership, const SharedClan& clan) {
  if (membership != s_membership) return;
  ClanComponent::Data = clan;
  NotifyUpdate(clan);
}

/// Details that can't be read now come with the next refresh: nobody waits for them.
static Routine Enter(int membership, EntityKey clan, std::string name, std::function<void()> onEntered) {
  const auto withoutDetails = [=](const CloudScriptError&) {
    if (!ClanComponent::IsMyClan(clan.Id)) TakeOver(membership, std::make_shared<ClanData>(clan, name));
  };
  co_await ClanComponent::GetClanAsync(
      clan, name, [=](const SharedClan& data) { TakeOver(membership, data); }, withoutDetails);
  Run(onEntered);
}

void ClanComponent::Load(std::function<void()> onSuccess, std::function<void()> onFailed,
                         std::function<void()> cacheRemoved) {
  AccountClient::Instance().Send(
      ListMembership{PlayFabCommunicator::TitlePlayerAccount},
      [=, membership = ++*s_membership](const ListMembershipResponse& response) {
        if (!response.Groups.empty()) {
          const GroupWithRoles& group = response.Groups.front();
          ClanLoader::instance()->Start(Enter(membership, group.Group, group.GroupName, onSuccess));
          return;
        }
        if (membership == s_membership) {
          RemoveCache();
          Run(cacheRemoved);
        }
        Run(onSuccess);
      },
      [=](const AccountError&) { Run(onFailed); });
}

void EnterClan(const EntityKey& clan, const std::string& name, std::function<void()> onEntered) {
  ClanLoader::instance()->Start(Enter(++*s_membership, clan, name, std::move(onEntered)));
}

/// What is known of the members stays: only newcomers are asked about.
static Routine RefreshAsync(SharedClan clan) {
  std::vector<ClanMember> known;
  for (const auto& [id, member] : clan->Members) known.push_back(member);
  const auto answer = std::make_shared<ClanAnswer>();
  co_await AskClanFunction("getClan", ForGroup(clan->Key), answer);
  const auto response = FromJson<GetClanResponse>(answer->result);
  if (answer->error || !response) co_return;
  clan->SetupClanResponse(*response);
  clan->UpdateMembers(known);
  std::vector<ClanMember> newcomers;
  for (const auto& [id, member] : clan->Members)
    if (!member.player) newcomers.push_back(member);
  co_await GetClanMembersAsync(clan, std::move(newcomers), answer);
  if (clan == *ClanComponent::Data) NotifyUpdate(clan);
}

void ClanComponent::Refresh() {
  if (*Data) ClanLoader::instance()->Start(RefreshAsync(Data));
}

// ---- Looking for clans

static JsonObject MakeRequest(const std::string& text, const std::optional<ClanListStartKey>& next) {
  const PlayerData& player = PlayerData::instance();
  JsonObject data;
  if (text.empty()) {
    data.Add("method", "recommended");
    data.Add("requiredTrophies", std::int64_t{player.BattleTrophy()});
    data.Add("language", std::string(NameOf(player.Language())));
    if (next) data.Add("exclusiveStartKey", ToJson(*next));
  } else {
    data.Add("method", "like");
    data.Add("name", text);
  }
  JsonObject request;
  request.Add("data", std::move(data));
  return request;
}

Routine ClanComponent::GetList(std::string text, std::optional<ClanListStartKey> next,
                               std::function<void(const GetClanListResponse&)> onSuccess,
                               std::function<void()> onFailed) {
  const WebCall call = SendWebRequest(RoomServiceRequest("/clan", WriteJsonText(MakeRequest(text, next))));
  co_await call;
  const ParsedJson json = ParseJson(call.Reply().bytes);
  const auto* reply = std::get_if<JsonObject>(&json.value);
  if (call.Reply().IsError() || !reply || !reply->Get<bool>("success"))
    onFailed();
  else
    onSuccess(reply->Get<GetClanListResponse>("data"));
}

}  // namespace Viza
