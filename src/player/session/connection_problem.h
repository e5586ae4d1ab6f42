#pragma once
#include <string>
#include <string_view>

namespace Viza {

/// Returns the general message about a lost connection, for popups. If the server doesn't answer, the message
/// also contains its address, because the address may be misspelt.
std::string OfflineText(bool isServerSilent);

// These functions return a message for the player. If the reason isn't known, they return `defaultText`, or a
// general message if the server runs inside this game.

/// Why the login or the connection to the rooms failed.
std::string ConnectionProblemText(std::string_view defaultText);
/// Why the last search for a match has failed.
std::string MatchProblemText(std::string_view defaultText);

}  // namespace Viza
