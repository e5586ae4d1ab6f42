#pragma once
#include <string>

#include "engine/component_type.h"
#include "engine/world.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The application's online session: which game is being joined or played.
class OnlineManager : public Component {
 public:
  static inline const PerWorld<Ref<OnlineManager>> instance;
  static inline const PerWorld<GameMode> currentGameMode = GameMode::Battle;
  static inline const PerWorld<std::string> currentDungeonId;

  void OnCreated() override { Object().KeepAcrossScenes(); }
};

}  // namespace Viza
