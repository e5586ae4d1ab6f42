#pragma once
#include "engine/component.h"

namespace Viza {

class Player;

/// In each wave, buys one of three random goods from the dungeon's store. Prefers summon points.
class SimulatedShopper : public Component {
 public:
  Player* player = nullptr;
  void OnFixedStep() override;

 private:
  void Buy(int wave) const;
};

}  // namespace Viza
