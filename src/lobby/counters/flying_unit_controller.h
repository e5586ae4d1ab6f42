#pragma once
#include "lobby/counters/flying_unit.h"
#include "lobby/counters/subscribe_player_data.h"

namespace Viza {

/// Passes changes of the player's counters to their FlyingUnits. The top bar handles coins, diamonds and
/// experience.
class FlyingUnitController : public ISubscribePlayerData {
 public:
  void OnTrophiesChanged(const PlayerDataChangeArgument& change) override;
  void OnCounterChanged(const PlayerDataChangeArgument& change) override;
  COMPONENT(FlyingUnitController, ISubscribePlayerData)
};

}  // namespace Viza
