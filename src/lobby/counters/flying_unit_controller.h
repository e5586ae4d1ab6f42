#pragma once
#include "lobby/counters/flying_unit.h"
#include "lobby/counters/subscribe_player_data.h"

namespace Viza {

/// Lets what the player gains fly to the counter that is in view. Coins and diamonds are the top bar's own.
class FlyingUnitController : public ISubscribePlayerData {
 public:
  void OnTrophiesChanged(const PlayerDataChangeArgument& change) override;
  void OnCounterChanged(const PlayerDataChangeArgument& change) override;
  COMPONENT(FlyingUnitController, ISubscribePlayerData)
};

}  // namespace Viza
