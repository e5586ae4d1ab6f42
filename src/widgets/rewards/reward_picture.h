#pragma once
#include <string>

#include "rules/rewards/reward_types.h"

namespace Viza {

struct MailReward;
struct RewardItem;
struct TrophyReward;

/// The name of a reward's picture.
namespace RewardPicture {

/// Of currencies, tickets and chests. Empty for towers and emoticons: their kind decides.
std::string Of(RewardType type);
std::string Of(const RewardItem& reward);
std::string Of(const TrophyReward& reward);
std::string Of(const MailReward& reward);

}  // namespace RewardPicture
}  // namespace Viza
