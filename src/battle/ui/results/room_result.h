#pragma once
#include "records/results/game_result_rewards.h"
#include "rules/battles/game_result_information.h"

namespace Viza {

class Player;

// Call these functions only for battles that already have a result.

/// Returns the result from this side's point of view.
GameResultInformation GetResultFor(const Player& side);
/// Returns the rewards and losses of this side in a duel. The crowns and `maxTrophyDiff` aren't valid. Uses
/// the trophies and the win streak from the start of the battle, because the account's current values may
/// already include the result.
GameResultRewards GetRewardsOf(const Player& side);

}  // namespace Viza
