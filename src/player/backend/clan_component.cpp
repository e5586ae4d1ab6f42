#include "player/backend/clan_component.h"

#include "engine/json.h"
#include "online/accounts/account_client.h"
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
void ClanComponent::RemoveCache() { (*Data).reset(); }

void ClanComponent::Load(std::function<void()> onSuccess, std::function<void()> onFailed,
                         std::function<void()> cacheRemoved) {
  AccountClient::Instance().Send(
      ListMembership{PlayFabCommunicator::TitlePlayerAccount},
      [=](const ListMembershipResponse& membership) {
        if (membership.Groups.empty()) {
          RemoveCache();
          if (cacheRemoved) cacheRemoved();
        } else {
          const GroupWithRoles& group = membership.Groups.front();
          Data = std::make_shared<ClanData>(group.Group, group.GroupName);
        }
        onSuccess();
      },
      [onFailed = std::move(onFailed)](const AccountError&) { onFailed(); });
}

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
