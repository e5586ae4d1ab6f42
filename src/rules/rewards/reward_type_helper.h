#pragma once
#include "rules/rewards/reward_amounts.h"
#include "rules/rewards/reward_type.h"

namespace Viza::RewardTypeHelper {

/// Whether the reward is an amount, for example of coins, diamonds or tickets, and not a tower or a chest.
constexpr bool IsCurrencyType(RewardType type) { return FindRewardAmountField(type) != nullptr; }

constexpr bool IsTicketType(RewardType type) {
  return type == RewardType::CoopTicket || type == RewardType::MirrorTicket ||
         type == RewardType::PlatinumTicket;
}

}  // namespace Viza::RewardTypeHelper
