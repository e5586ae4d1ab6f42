#pragma once
#include <string>

#include "bots/game_data_bridge.h"
#include "engine/component.h"

namespace Viza {

/// Sends snapshots of a battle to the play service, up to ten per second of game time.
class GameDataCollector : public Component {
 public:
  Ref<Player> player;    // one side of the battle
  std::string revision;  // part of each request's address; simulations use their `setId`
  void OnStarted() override { StartRoutine(Process()); }

 private:
  Routine Init();
  Routine Process();
  Routine Terminate();
  GameDataBridge gameDataBridge;
};

}  // namespace Viza
