#include "player/backend/clan_component.h"

#include "engine/json.h"
#include "player/backend/room_service_request.h"
#include "player/player_data.h"

namespace Viza {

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
