#pragma once
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// A die that aims at random monsters.
class RandomAimer : public NormalTowerBase {
 protected:
  Monster* SelectMonster() override;
};

}  // namespace Viza
