#pragma once
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// Some of the currencies and tickets that players get as rewards.
DEFINE_ENUM(RewardUnitType, Coin, Diamond, Ruby, QuorinTicket, MirrorTicket, PlatinumTicket)

namespace RewardUnitTypeExtensions {

constexpr RewardType ToRewardType(RewardUnitType type) {
  switch (type) {
    case RewardUnitType::Diamond:
      return RewardType::Diamond;
    case RewardUnitType::Ruby:
      return RewardType::Ruby;
    case RewardUnitType::QuorinTicket:
      return RewardType::CoopTicket;
    case RewardUnitType::MirrorTicket:
      return RewardType::MirrorTicket;
    case RewardUnitType::PlatinumTicket:
      return RewardType::PlatinumTicket;
    default:
      return RewardType::Coin;
  }
}

/// Returns Coin for a type without a counterpart in RewardUnitType, so check IsRewardUnitType first.
constexpr RewardUnitType ToRewardUnitType(RewardType type) {
  for (const auto& [unit, _] : kValues<RewardUnitType>)
    if (ToRewardType(unit) == type) return unit;
  return RewardUnitType::Coin;
}

constexpr bool IsRewardUnitType(RewardType type) { return ToRewardType(ToRewardUnitType(type)) == type; }

}  // namespace RewardUnitTypeExtensions
}  // namespace Viza
