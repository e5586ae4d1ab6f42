#pragma once
#include <string>
#include <string_view>

namespace Viza {

// Both speak in the player's words, and say `otherwise` when nobody has told.

/// What keeps this player from the services or the rooms.
std::string ConnectionProblem(std::string_view otherwise);
/// What has kept the match that has just failed from a battle.
std::string MatchProblem(std::string_view otherwise);

}  // namespace Viza
