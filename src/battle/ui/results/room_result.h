#pragma once
#include "records/results/game_result_rewards.h"
#include "rules/battles/game_result_information.h"

namespace Viza {

class Player;

// A battle that has its result, as its screens show it.

/// The battle as this side has fought it.
GameResultInformation SeenBy(const Player& side);
/// What a duel brings this side, or costs it. That follows from the trophies and the streak that both sides
/// told at the start: the account may have counted the result already.
GameResultRewards GetRewardsOf(const Player& side);

}  // namespace Viza
