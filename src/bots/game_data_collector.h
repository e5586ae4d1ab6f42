#pragma once
#include <string>

#include "bots/game_data_bridge.h"
#include "engine/component.h"

namespace Viza {

/// Sends a battle to the play service, which records it: ten snapshots per second during waves and bosses.
class GameDataCollector : public Component {
 public:
  Ref<Player> player;    // one side of the battle
  std::string revision;  // sent to the play service; simulations use the id of their set
  void OnStarted() override { Start(Process()); }

 private:
  Routine Init();
  Routine Process();
  Routine Terminate();
  GameDataBridge gameDataBridge;
};

}  // namespace Viza
