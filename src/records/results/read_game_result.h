#pragma once
#include <string>

#include "rules/battles/game_result_information.h"

namespace Viza {

class RoomTable;

/// Reads a finished game from the room's property "result", for one of its two players. The counts of kills,
/// merges and other actions are that player's own. `winStreak` is the player's streak before the game.
GameResultInformation ReadGameResult(const RoomTable& result, const std::string& room,
                                     const std::string& user, int winStreak);

/// Makes the game void for both players, so that their clients show no rewards.
void MarkAsVoid(RoomTable& result);

/// Clamps a reported number to the range from 0 to 100,000.
int ClampCount(int count);

}  // namespace Viza
