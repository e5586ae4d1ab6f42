#pragma once
#include <string_view>

namespace Viza {

/// Logs why the server refused a reward. If the reward was already claimed, the client's data is outdated, so
/// the game restarts.
void ReloadIfAlreadyCompleted(std::string_view who, std::string_view error);

}  // namespace Viza
