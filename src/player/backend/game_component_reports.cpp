#include "online/accounts/account_client.h"
#include "online/rooms/room_json.h"
#include "player/backend/call_server_function.h"
#include "player/backend/game_component.h"
#include "records/functions/account.h"

namespace Viza {

static void SendPlayerEvent(std::string name, JsonObject body) {
  AccountClient::Instance().Send(WritePlayerEvent{std::move(name), std::move(body)},
                                 [](const EmptyResult&) {});
}

void GameComponent::GameWave(GameMode gameMode, int wave, JsonValue snapshot) {
  JsonObject body;
  body.Add("gameMode", std::string(NameOf(gameMode)));
  body.Add("wave", std::int64_t{wave});
  body.Add("snapshot", std::move(snapshot));
  SendPlayerEvent("GameWave", std::move(body));
}

void GameComponent::GameResult(GameMode gameMode, const RoomTable& result) {
  JsonObject body;
  body.Add("gameMode", std::string(NameOf(gameMode)));
  body.Add("result", JsonOf(result));
  SendPlayerEvent("GameResult", std::move(body));
}

void GameComponent::CoopModeIntermission(std::string snapshot) {
  Call(Functions::CoopModeIntermission{std::move(snapshot)}, {});
}

}  // namespace Viza
