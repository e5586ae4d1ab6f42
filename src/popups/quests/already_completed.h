#pragma once
#include <string_view>

namespace Viza {

/// Logs why the server refused a request about a quest. If the quest was already completed, the client's data
/// is outdated, so the game restarts.
void ReloadIfAlreadyCompleted(std::string_view who, std::string_view error);

}  // namespace Viza
