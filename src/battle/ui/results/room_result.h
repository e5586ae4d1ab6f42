#pragma once
#include "records/results/game_result_rewards.h"
#include "rules/battles/game_result_information.h"

namespace Viza {

class Player;
class RoomTable;

/// How the battle ended, by the room's own record; null until that is there.
const RoomTable* RoomResult();
/// The battle as this side has fought it.
GameResultInformation SeenBy(const Player& side, const RoomTable& result);
/// What a duel brings this side, or costs it. That follows from the trophies and the streak that both sides
/// told at the start: the account may have counted the result already.
GameResultRewards GetRewardsOf(const Player& side, const RoomTable& result);

}  // namespace Viza
