#pragma once
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

class RandomAimer : public NormalTowerBase {
 protected:
  Monster* SelectMonster() override;
};

}  // namespace Viza
