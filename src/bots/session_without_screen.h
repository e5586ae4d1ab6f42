#pragma once
#include <string>

namespace Viza {

class OnlineManager;

/// Makes the current world a player's program that shows nothing: all scenes open under their names, but
/// without pictures. The device's id opens the account.
OnlineManager& OpenSessionWithoutScreen(const std::string& deviceId);

}  // namespace Viza
