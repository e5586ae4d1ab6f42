#pragma once
#include <functional>

#include "engine/geometry.h"
#include "rules/player_types.h"
#include "rules/rewards/reward_amounts.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// How a reward flies to its counter.
DEFINE_ENUM(FlyingType, Default, None, Mass)

/// A change of a displayed counter, as the lobby animates it.
struct PlayerDataChangeArgument {
  AddAmountType counter{};
  int addAmount = 0;
  int addMaxAmount = 0;  // for trophies: the change of `maxBattleTrophy`
  int finalAmount = 0;
  int finalMaxAmount = 0;
  Vec2 from;  // where the effect starts
  bool overPopups = false;
  FlyingType flyingType = FlyingType::None;
  PlayerDataReasonChanged reason{};
  std::function<void()> onFinal;  // called when the effect ends
};

struct TowerChangedArgument {
  VizaType towerType{};
  int addCount = 0;
  int addClassLevel = 0;
};

}  // namespace Viza
