#pragma once
#include "rules/rewards/advertisement_types.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// Returns the reward type of a product in the advertisement store.
inline RewardType GetRewardType(AdProductTypes product) {
  if (product == AdProductTypes::QuorinTicket) return RewardType::CoopTicket;
  // All other products have the name of their reward type.
  return ValueOf<RewardType>(NameOf(product)).value_or(RewardType::None);
}

}  // namespace Viza
