#pragma once
#include <string>
#include <string_view>

#include "engine/draw/label.h"
#include "rules/rewards/reward_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

struct MailReward;
struct RewardItem;
struct TrophyReward;

/// How a reward is shown: the name of its picture, and its own in the player's language.
namespace RewardLooks {

/// For currencies, tickets and chests. Empty for towers and emoticons: their kind decides.
std::string Picture(RewardType type);
std::string Picture(const RewardItem& reward);
std::string Picture(const TrophyReward& reward);
std::string Picture(const MailReward& reward);

std::string Name(RewardType type);
std::string Name(const RewardItem& reward);
std::string Name(const TrophyReward& reward);
/// Writes a name, or that of the rarity, in the rarity's colour. Legends shine.
void WriteName(Label& label, Rarity rarity, std::string_view name = {});

}  // namespace RewardLooks
}  // namespace Viza
