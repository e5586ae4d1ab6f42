#include "popups/modes/new_nickname.h"

#include <memory>

#include "engine/format.h"
#include "engine/json.h"
#include "engine/random_choice.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"

namespace Viza {

/// Another player may have the name already, or the service may be busy: then it tries another one.
Routine SetNewNickname() {
  constexpr int kMostTries = 7;
  const auto isAnswered = std::make_shared<bool>();
  const auto answer = [isAnswered] { *isAnswered = true; };
  for (int i = 0; i < kMostTries && PlayerData::instance().player.nickname.size() < 2; ++i) {
    *isAnswered = false;
    JsonObject parameters;
    parameters.Add("nickname", Format("Player {0:D6}", RandomIndex(999'999)));
    const auto take = [answer](const JsonObject& reply) {
      PlayerData::instance().player.nickname = reply.Get<std::string>("nickname");
      AuthManager::instance().InvokePlayerDataChanged();
      answer();
    };
    PlayFabCommunicator::ExecuteCloudScript({"buyChangeNickname"}, std::move(parameters), take, answer);
    co_await Until{[isAnswered] { return *isAnswered; }};
  }
}

}  // namespace Viza
