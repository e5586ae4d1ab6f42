#pragma once
#include <string>

#include "rules/battles/game_result_information.h"

namespace Viza {

class RoomTable;

/// A finished game as one of its two players sees it, out of the room's property "result". All counts are
/// that player's own. `winStreak` is the player's before the game.
///
/// One of the clients wrote the result, so no number is taken beyond what a game can bring. The services have
/// put right what they know better, before anybody reads it.
GameResultInformation ReadGameResult(const RoomTable& result, const std::string& room,
                                     const std::string& user, int winStreak);

/// Lets the game count for neither side, so that no screen promises what no account gets.
void MakeVoid(RoomTable& result);

/// The nearest count that a game can bring.
int BoundedCount(int count);

}  // namespace Viza
