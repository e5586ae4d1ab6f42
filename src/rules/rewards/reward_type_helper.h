#pragma once
#include "rules/rewards/reward_amounts.h"
#include "rules/rewards/reward_type.h"

namespace Viza::RewardTypeHelper {

/// Whether it is an amount that a counter of the lobby shows.
constexpr bool IsCurrencyType(RewardType type) { return AmountOf(type) != nullptr; }

/// What opens a chest of the shop, or the way into a mirror game.
constexpr bool IsTicketType(RewardType type) {
  return type == RewardType::CoopTicket || type == RewardType::MirrorTicket ||
         type == RewardType::PlatinumTicket;
}

}  // namespace Viza::RewardTypeHelper
