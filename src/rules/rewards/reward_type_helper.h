#pragma once
#include "rules/rewards/reward_amounts.h"
#include "rules/rewards/reward_type.h"

namespace Viza::RewardTypeHelper {

/// Whether the reward is an amount with a counter in the lobby.
constexpr bool IsCurrencyType(RewardType type) { return AmountOf(type) != nullptr; }

/// Whether the reward is a ticket, which pays for a chest in the shop or for a mirror game.
constexpr bool IsTicketType(RewardType type) {
  return type == RewardType::CoopTicket || type == RewardType::MirrorTicket ||
         type == RewardType::PlatinumTicket;
}

}  // namespace Viza::RewardTypeHelper
