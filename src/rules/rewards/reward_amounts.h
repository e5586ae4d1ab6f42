#pragma once
#include "rules/rewards/reward_records.h"
#include "rules/rewards/reward_type.h"

namespace Viza {

/// The counters of a player's currencies and points.
DEFINE_ENUM(AddAmountType, None, Diamond, Coin, Trophy, Crown, MirrorTicket, CoopTicket, PlatinumTicket,
            CoopAdmission, DungeonHeart, Ruby, Clover)

/// A reward type that increases a counter. `amount` is its member in AddedResult.
struct RewardAmountField {
  RewardType type;
  AddAmountType counter;
  int AddedResult::* amount;
};
inline constexpr RewardAmountField kRewardAmountFields[] = {
    {RewardType::Coin, AddAmountType::Coin, &AddedResult::coin},
    {RewardType::Diamond, AddAmountType::Diamond, &AddedResult::diamond},
    {RewardType::Ruby, AddAmountType::Ruby, &AddedResult::ruby},
    {RewardType::CoopTicket, AddAmountType::CoopTicket, &AddedResult::coopTicket},
    {RewardType::PlatinumTicket, AddAmountType::PlatinumTicket, &AddedResult::platinumTicket},
    {RewardType::MirrorTicket, AddAmountType::MirrorTicket, &AddedResult::mirrorTicket},
    {RewardType::CoopAdmission, AddAmountType::CoopAdmission, &AddedResult::coopAdmission},
    {RewardType::DungeonHeart, AddAmountType::DungeonHeart, &AddedResult::dh},
};

/// Returns the entry of `kRewardAmountFields` for a reward type, or null if there is none, as for towers,
/// chests and emoticons.
constexpr const RewardAmountField* FindRewardAmountField(RewardType type) {
  for (const RewardAmountField& each : kRewardAmountFields)
    if (each.type == type) return &each;
  return nullptr;
}

}  // namespace Viza
