#pragma once
#include <string>
#include <string_view>

namespace Viza {

// Both functions return a message for the player. `otherwise` is the message for a failed connection without
// a known reason.

/// Why the server or its rooms can't be reached.
std::string ConnectionProblem(std::string_view otherwise);
/// Why the last search for a match has failed.
std::string MatchProblem(std::string_view otherwise);

}  // namespace Viza
