#pragma once
#include "lobby/counters/flying_unit.h"
#include "lobby/counters/subscribe_player_data.h"

namespace Viza {

/// Passes the player's gains to the active counters. Coins and diamonds are handled by the top bar.
class FlyingUnitController : public ISubscribePlayerData {
 public:
  void OnTrophiesChanged(const PlayerDataChangeArgument& change) override;
  void OnCounterChanged(const PlayerDataChangeArgument& change) override;
  COMPONENT(FlyingUnitController, ISubscribePlayerData)
};

}  // namespace Viza
