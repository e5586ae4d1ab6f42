#pragma once
#include "engine/describe.h"
#include "engine/world.h"

namespace Viza {

/// The values of the plain dice Std1 to Std5, which players can't get. The title data can change the values.
struct StandardTower {
  float coolTime = 1;  // seconds
  int dmg = 70, clDmg = 40, puDmg = 70;

  static const PerWorld<StandardTower> current;
};
BOOST_DESCRIBE_STRUCT(StandardTower, (), (coolTime, dmg, clDmg, puDmg))
inline const PerWorld<StandardTower> StandardTower::current;

}  // namespace Viza
