#pragma once
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// Aims at any monster, wherever it walks.
class RandomAimer : public NormalTowerBase {
 protected:
  Monster* SelectMonster() override;
};

}  // namespace Viza
