#pragma once
#include <string>

#include "bots/game_data_bridge.h"
#include "engine/component.h"

namespace Viza {

/// Lets the play service look on while others play: ten snapshots a second of a battle's waves and bosses. It
/// changes nothing in the battle.
class GameDataCollector : public Component {
 public:
  Ref<Player> player;    // one side of the battle
  std::string revision;  // under which the plays of a set are found again
  void OnStarted() override { Start(Process()); }

 private:
  Routine Init();
  Routine Process();
  Routine Terminate();
  GameDataBridge gameDataBridge;
};

}  // namespace Viza
