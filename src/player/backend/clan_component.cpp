#include "player/backend/clan_component.h"

#include "core/objects/persistent_singleton.h"
#include "core/scenes/spotlight.h"
#include "engine/clock.h"
#include "online/accounts/account_client.h"
#include "player/backend/clan_calls.h"
#include "player/backend/room_service_request.h"
#include "player/player_data.h"

namespace Viza {

bool ClanComponent::IsMyClan(const std::string& id) {
  return !id.empty() && Joined() && (*Data)->Key.Id == id;
}
bool ClanComponent::IsMyClanByName(const std::string& name) {
  return !name.empty() && Joined() && (*Data)->Name == name;
}

// ---- Reading any clan

/// Requests the details of all members, or only the missing ones.
static Routine GetClanMembersAsync(SharedClan clan, SharedClanError error, bool reloadsKnownDetails) {
  std::vector<ClanMember> requestedMembers;
  for (const auto& [id, member] : clan->Members)
    if (reloadsKnownDetails || !member.player) requestedMembers.push_back(member);
  for (const std::vector<ClanMember>& part : SplitIntoBatches(requestedMembers)) {
    co_await CallClanFunction(Functions::GetClanMembers{part}, error,
                              [clan](const auto& reply) { clan->UpdateMembers(reply.result.Members); });
    if (*error) co_return;
  }
}

/// Loads the clan. Keeps the known details of the members until newer ones arrive.
static Routine ReadClan(SharedClan clan, SharedClanError error, bool reloadsKnownDetails = false) {
  co_await CallClanFunction(Functions::GetClan{clan->Key}, error, [=](const auto& reply) {
    if (!reply.result) {
      error->emplace();
      return;
    }
    std::vector<ClanMember> known;
    for (const auto& [id, member] : clan->Members) known.push_back(member);
    clan->SetupClanResponse(*reply.result);
    clan->UpdateMembers(known);
  });
  if (!*error) co_await GetClanMembersAsync(clan, error, reloadsKnownDetails);
}

Routine ClanComponent::GetClanAsync(EntityKey clan, std::string name,
                                    std::function<void(SharedClan)> onSuccess, OnFailed onFailed) {
  const auto data = std::make_shared<ClanData>(clan, std::move(name));
  const SharedClanError error = MakeEmptyClanError();
  co_await ReadClan(data, error);
  *error ? onFailed(**error) : onSuccess(data);
}

// ---- The player's own clan

/// Runs the routines that load the player's clan. They continue when the scene changes.
class ClanLoader : public PersistentSingleton<ClanLoader> {
 public:
  RoutineHandle refresh;  // a new refresh replaces the running one
};

/// Incremented so that replies to earlier requests are ignored.
static PerWorld<int> s_membershipRevision;

void ClanComponent::RemoveCache() {
  ++*s_membershipRevision;
  (*Data).reset();
}

void ClanComponent::DeletedByAdmin() {
  const bool hadClan = Joined();
  RemoveCache();
  if (BaseScene* scene = Spotlight::sceneCommand(); scene && hadClan)
    scene->EventBus().Input(EventSourceTypes::LeftClan);
}

/// When the names and trophies of the clan's members were read, in seconds of Clock::RealTime.
static PerWorld<double> s_memberDetailsReadAt;
static double Now() { return World::Current().GetClock().RealTime(); }

static void SetPlayerClan(int membershipRevision, const SharedClan& clan) {
  if (membershipRevision != s_membershipRevision) return;
  *s_memberDetailsReadAt = Now();
  ClanComponent::Data = clan;
  NotifyUpdate(clan);
}

/// Reads the clan that the player has entered, and sets it as theirs. If reading fails, sets the clan without
/// its details, unless it is already set. The next refresh adds the details.
static Routine LoadPlayerClan(int membershipRevision, EntityKey clan, std::string name,
                              std::function<void()> onLoaded) {
  const auto setWithoutDetails = [=](const CloudScriptError&) {
    if (!ClanComponent::IsMyClan(clan.Id))
      SetPlayerClan(membershipRevision, std::make_shared<ClanData>(clan, name));
  };
  co_await ClanComponent::GetClanAsync(
      clan, name, [=](const SharedClan& data) { SetPlayerClan(membershipRevision, data); },
      setWithoutDetails);
  AnnounceJoinIfNew();
  Run(onLoaded);
}

void ClanComponent::Load(RequestCallback onEnd) {
  AccountClient::Instance().Send(
      ListMembership{PlayFabCommunicator::TitlePlayerAccount},
      [=, membership = *s_membershipRevision](const ListMembershipResponse& response) {
        const auto reportSuccess = [onEnd] { Run(onEnd, RequestResult::Succeeded); };
        if (response.Groups.empty()) {
          if (membership == s_membershipRevision) DeletedByAdmin();
          return reportSuccess();
        }
        const GroupWithRoles& group = response.Groups.front();
        ClanLoader::instance()->StartRoutine(
            LoadPlayerClan(membership, group.Group, group.GroupName, reportSuccess));
      },
      [=](const AccountError& error) { Run(onEnd, RequestResultOf(error.Error)); });
}

void LoadJoinedClan(const EntityKey& clan, const std::string& name, std::function<void()> onLoaded) {
  ClanLoader::instance()->StartRoutine(
      LoadPlayerClan(++*s_membershipRevision, clan, name, std::move(onLoaded)));
}

/// Reads the clan again. If the members' details are more than five minutes old, reads all of them again,
/// because trophies change.
static Routine RefreshAsync(SharedClan clan) {
  constexpr double kMaxDetailsAgeSeconds = 300;
  const SharedClanError error = MakeEmptyClanError();
  const double now = Now();
  const bool areDetailsOutdated = now - *s_memberDetailsReadAt > kMaxDetailsAgeSeconds;
  co_await ReadClan(clan, error, areDetailsOutdated);
  if (areDetailsOutdated && !*error && clan == *ClanComponent::Data) *s_memberDetailsReadAt = now;
  if (clan == *ClanComponent::Data) NotifyUpdate(clan);
}

void ClanComponent::Refresh() {
  if (!*Data) return;
  ClanLoader& loader = *ClanLoader::instance();
  loader.StartRoutine(RefreshAsync(Data), loader.refresh);
}

// ---- Searching for clans

static JsonObject MakeClanListRequest(const std::string& text, const std::optional<ClanListStartKey>& next) {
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
                               std::function<void()> onFailed, RetryPolicy retryPolicy) {
  return CallRoomService(
      "/clan", WriteJsonText(MakeClanListRequest(text, next)), std::move(retryPolicy),
      [onSuccess = std::move(onSuccess)](const WebReply& answer) {
        const ParsedJson json = ParseJson(answer.body);
        const auto* reply = std::get_if<JsonObject>(&json.value);
        if (answer.IsError() || !reply || !reply->Get<bool>("success")) return RequestResult::NoReply;
        onSuccess(reply->Get<GetClanListResponse>("data"));
        return RequestResult::Succeeded;
      },
      [onFailed = std::move(onFailed)](RequestResult result) {
        if (result != RequestResult::Succeeded) Run(onFailed);
      });
}

}  // namespace Viza
