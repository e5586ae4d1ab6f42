#pragma once
#include <string>
#include <string_view>

namespace Viza {

// Both functions return a message for the player. If the reason isn't known, they return `defaultText`, or a
// general message if the server runs inside this game.

/// Why the login or the connection to the rooms failed.
std::string ConnectionProblemText(std::string_view defaultText);
/// Why the last search for a match has failed.
std::string MatchProblemText(std::string_view defaultText);

}  // namespace Viza
