#include "player/backend/game_component.h"

#include "engine/device/application.h"
#include "player/backend/call_server_function.h"
#include "records/functions/progress.h"
#include "rules/title_data.h"

namespace Viza {

/// Copies the possible boost factors from the server's reply into the title data, because the wheel displays
/// them.
static void ApplyWinnerBoostSlots(const std::vector<float>& slots) {
  if (slots.empty()) return;
  TitleData::instance().Deserialize(
      {{std::string(TitleDataKey::Garage), R"({"misc":{"winnerBoostSlots":)" + WriteJson(slots) + "}}"}});
}

void GameComponent::WinnerBoost(std::function<void(int coins, float boostFactor)> onSuccess,
                                ErrorAction onError, std::function<void()> onFinished) {
  CallTransaction(
      Functions::WinnerBoost{Application::current->version},
      [onSuccess = std::move(onSuccess)](const auto& reply) {
        ApplyWinnerBoostSlots(reply.winnerBoostSlots);
        Run(onSuccess, reply.coin, reply.boostFactor);
      },
      std::move(onError), std::move(onFinished));
}

}  // namespace Viza
