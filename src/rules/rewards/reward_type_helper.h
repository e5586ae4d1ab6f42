#pragma once
#include "rules/rewards/reward_amounts.h"
#include "rules/rewards/reward_type.h"

namespace Viza::RewardTypeHelper {

/// Whether the reward increases one of the player's counters.
constexpr bool IsCurrencyType(RewardType type) { return AmountOf(type) != nullptr; }

constexpr bool IsTicketType(RewardType type) {
  return type == RewardType::CoopTicket || type == RewardType::MirrorTicket ||
         type == RewardType::PlatinumTicket;
}

}  // namespace Viza::RewardTypeHelper
