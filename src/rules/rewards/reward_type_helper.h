#pragma once
#include "rules/rewards/reward_types.h"

namespace Viza::RewardTypeHelper {

/// Whether it is an amount that a counter of the lobby shows.
constexpr bool IsCurrencyType(RewardType type) {
  switch (type) {
    case RewardType::Coin:
    case RewardType::Diamond:
    case RewardType::CoopTicket:
    case RewardType::MirrorTicket:
    case RewardType::Ruby:
    case RewardType::CoopAdmission:
    case RewardType::DungeonHeart:
    case RewardType::PlatinumTicket:
      return true;
    default:
      return false;
  }
}

/// What opens a chest of the shop, or the way into a mirror game.
constexpr bool IsTicketType(RewardType type) {
  return type == RewardType::CoopTicket || type == RewardType::MirrorTicket ||
         type == RewardType::PlatinumTicket;
}

}  // namespace Viza::RewardTypeHelper
