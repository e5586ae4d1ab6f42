#pragma once
#include "engine/component.h"

namespace Viza {

class Player;

/// Buys one of the three upgrades that a dungeon's store offers in each wave. It prefers SP, as people do.
class SimulatedShopper : public Component {
 public:
  Player* player = nullptr;
  void OnFixedStep() override;

 private:
  void Buy(int wave) const;
};

}  // namespace Viza
