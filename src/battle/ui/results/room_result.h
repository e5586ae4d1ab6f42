#pragma once
#include "records/results/game_result_rewards.h"
#include "rules/battles/game_result_information.h"

namespace Viza {

class Player;
class RoomTable;

/// How the battle ended, as the first of the two clients has told the room; null until then.
const RoomTable* RoomResult();
/// The battle as this side has fought it.
GameResultInformation SeenBy(const Player& side, const RoomTable& result);
/// What a duel brings this side, or costs it. Both came with what they told: who comes back to a result has
/// an account that holds it already.
GameResultRewards GetRewardsOf(const Player& side, const RoomTable& result);

}  // namespace Viza
