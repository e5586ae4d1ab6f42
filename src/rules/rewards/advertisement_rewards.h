#pragma once
#include "rules/rewards/advertisement_types.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// The reward that a product of the advertisement store is.
inline RewardType RewardOf(AdProductTypes product) {
  if (product == AdProductTypes::QuorinTicket) return RewardType::CoopTicket;
  return ValueOf<RewardType>(NameOf(product)).value_or(RewardType::None);  // the others share their names
}

}  // namespace Viza
