#include "popups/quests/quest_request_errors.h"

#include "engine/log.h"
#include "engine/string_utils.h"
#include "player/session/online_manager.h"

namespace Viza {

void LogErrorAndRestartIfOutdated(std::string_view caller, std::string_view error) {
  LogWarning("#ERROR " + std::string(error));
  if (Trim(error).ends_with("already completed"))
    OnlineManager::instance->LoadResetScene(std::string(caller) + ": " + std::string(error));
}

}  // namespace Viza
