#pragma once
#include <string_view>

namespace Viza {

/// Logs why a request about a quest failed. If the quest was already completed, the client's data is
/// outdated, so this restarts the session.
void LogErrorAndRestartIfOutdated(std::string_view caller, std::string_view error);

}  // namespace Viza
