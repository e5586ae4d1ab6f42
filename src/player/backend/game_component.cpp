#include "player/backend/game_component.h"

#include "engine/device/application.h"
#include "engine/json.h"
#include "player/backend/play_fab_communicator.h"
#include "rules/title_data.h"

namespace Viza {

/// The wheel shows the boosts that the server has drawn from.
static void TakeWinnerBoostSlots(const JsonObject& reply) {
  const auto slots = reply.Get<std::vector<float>>("winnerBoostSlots");
  if (slots.empty()) return;
  TitleData::instance().Deserialize(
      {{std::string(TitleDataKey::Garage), R"({"misc":{"winnerBoostSlots":)" + WriteJson(slots) + "}}"}});
}

void GameComponent::WinnerBoost(std::function<void(int coins, float boostFactor)> onSuccess,
                                ErrorAction onError, std::function<void()> onFinished) {
  JsonObject parameters;
  parameters.Add("version", Application::current->version);
  PlayFabCommunicator::ExecuteCloudScript(
      {"winnerBoost"}, std::move(parameters),
      [onSuccess = std::move(onSuccess)](const JsonObject& reply) {
        TakeWinnerBoostSlots(reply);
        Run(onSuccess, reply.Get<int>("coin"), reply.Get<float>("boostFactor"));
      },
      std::move(onError), std::move(onFinished));
}

}  // namespace Viza
