#include "player/backend/game_component.h"

#include "engine/json.h"
#include "player/backend/play_fab_communicator.h"

namespace Viza {

void GameComponent::WinnerBoost(std::function<void(int coins, float boostFactor)> onSuccess,
                                std::function<void()> onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"winnerBoost"}, {},
      [onSuccess](const JsonObject& reply) {
        onSuccess(reply.Get<int>("coin"), reply.Get<float>("boostFactor"));
      },
      std::move(onError));
}

}  // namespace Viza
