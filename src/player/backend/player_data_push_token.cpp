#include "core/app_service.h"
#include "core/platform/push_messaging_manager.h"
#include "core/platform/tracking_manager.h"
#include "engine/log.h"
#include "player/backend/lobby_component.h"
#include "player/player_combined_info_cache.h"
#include "player/player_data.h"
#include "player/player_data_getter.h"
#include "records/player_keys.h"

namespace Viza {

void PlayerData::CheckToken() {
  bool wasRead = false;
  const auto stored = PlayerDataGetter::GetSafely<PlayerData_Player>(CombinedInfo().UserData,
                                                                     PlayerDataKey::player, &wasRead);
  if (!wasRead) return LogWarning("failed deserialize a PlayerData_Player.");
  const auto send = [](const std::string& token) {
    if (token.empty()) return;  // the request for a token has failed
    LobbyComponent::UpdatePushToken(token, [token] {
      instance().player.UpdateToken(token);
      AppService::Tracking().SetDeviceToken(token);
    });
  };
  const std::string& current = PushMessagingManager::instance().initializeToken();
  if (!current.empty()) {
    if (current != stored.push_token) send(current);
  } else if (stored.push_token.empty()) {
    PushMessagingManager::instance().GetToken(send);
  }
}

}  // namespace Viza
