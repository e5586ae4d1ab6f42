#include "bots/game_data_collector.h"

#include "battle/core/battle.h"
#include "engine/log.h"
#include "rules/constants/bots.h"

namespace Viza {

Routine GameDataCollector::Init() {
  co_await gameDataBridge.Create(
      {.serviceType = std::string(Constants::PelkServiceType::PushPlayData), .revision = revision});
  Log("Play id = " + gameDataBridge.PlayId());
}

Routine GameDataCollector::Process() {
  constexpr float kSnapshotIntervalSeconds = 0.1f;
  co_await Init();
  if (gameDataBridge.PlayId().empty() || !player) co_return;
  gameDataBridge.Initialize(*player, *player->other);
  while (player && !player->battle.GSM->IsEndSquenceState()) {
    if (player->battle.GSM->IsVizaActiveState()) co_await gameDataBridge.Process();
    co_await Seconds{kSnapshotIntervalSeconds};
  }
  co_await Terminate();
}

/// Sends a last snapshot, which shows how the battle has ended. Then reports the end of the battle to the
/// play service.
Routine GameDataCollector::Terminate() {
  co_await gameDataBridge.Process();
  gameDataBridge.Terminate();
}

}  // namespace Viza
