#pragma once
#include <string>

#include "rules/battles/game_result_information.h"

namespace Viza {

class RoomTable;

/// Reads a finished game from the room's property "result", for one of its two players. All counts are that
/// player's own. `winStreak` is the player's streak before the game.
///
/// The result was written by one of the clients, so all numbers are limited to plausible values. The server
/// corrects those that it knows better before any client reads them.
GameResultInformation ReadGameResult(const RoomTable& result, const std::string& room,
                                     const std::string& user, int winStreak);

/// Makes the game count for neither player. So no client shows rewards that no account receives.
void MakeVoid(RoomTable& result);

/// Limits a count to what is possible in a game.
int BoundedCount(int count);

}  // namespace Viza
