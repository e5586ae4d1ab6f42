#pragma once
#include "engine/component.h"

namespace Viza {

class Player;

/// Takes one of the three upgrades that a dungeon's store offers in each wave, as people do: points for the
/// purse before anything else.
class SimulatedShopper : public Component {
 public:
  Player* player = nullptr;
  void OnFixedStep() override;

 private:
  void Buy(int wave) const;
};

}  // namespace Viza
