#include "bots/game_data_collector.h"

#include "battle/core/battle.h"
#include "engine/log.h"
#include "rules/constants/bots.h"

namespace Viza {

Routine GameDataCollector::Process() {
  constexpr float kBetween = 0.1f;
  co_await gameDataBridge.Create({.serviceType = std::string(Constants::PelkServiceType::PushPlayData)});
  Log("Play id = " + gameDataBridge.PlayId());
  if (gameDataBridge.PlayId().empty() || !player) co_return;
  gameDataBridge.Initialize(*player, *player->other);
  while (player && !player->battle.GSM->IsEndSquenceState()) {
    if (player->battle.GSM->IsVizaActiveState()) co_await gameDataBridge.Process();
    co_await Seconds{kBetween};
  }
  co_await gameDataBridge.Process();  // how it has ended
  gameDataBridge.Terminate();
}

}  // namespace Viza
