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

/// How a reward is displayed: the name of its picture, and its name in the player's language.
namespace RewardDisplay {

/// Returns the name of a reward's picture. Empty for a RewardType such as Tower, because each tower has its
/// own picture.
std::string PictureName(RewardType type);
std::string PictureName(const RewardItem& reward);
std::string PictureName(const TrophyReward& reward);
std::string PictureName(const MailReward& reward);

std::string Name(RewardType type);
std::string Name(const RewardItem& reward);
std::string Name(const TrophyReward& reward);
/// Writes the name, or the rarity if there is no name, in the colour of the rarity. The text of legendary
/// rewards is golden.
void WriteName(Label& label, Rarity rarity, std::string_view name = {});

}  // namespace RewardDisplay
}  // namespace Viza
