#pragma once
#include "engine/describe.h"
#include "engine/world.h"

namespace Viza {

/// What the plain dice for tests and lessons are worth. The title data may tell otherwise.
struct StandardTower {
  float coolTime = 1;  // seconds
  int dmg = 70, clDmg = 40, puDmg = 70;

  static const PerWorld<StandardTower> current;
};
BOOST_DESCRIBE_STRUCT(StandardTower, (), (coolTime, dmg, clDmg, puDmg))
inline const PerWorld<StandardTower> StandardTower::current;

}  // namespace Viza
