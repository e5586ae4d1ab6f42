#pragma once
#include "engine/component.h"

namespace Viza {

class Player;

/// In each wave, buys one of the three upgrades that a dungeon's store would offer. It prefers SP.
class SimulatedShopper : public Component {
 public:
  Player* player = nullptr;
  void OnFixedStep() override;

 private:
  void Buy(int wave) const;
};

}  // namespace Viza
