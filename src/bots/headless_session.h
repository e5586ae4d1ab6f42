#pragma once
#include <string>

namespace Viza {

class OnlineManager;

/// Turns the current world into a client that shows nothing: the lobby and the battles can be opened, but
/// have no pictures. `deviceId` is used to sign in.
OnlineManager& OpenHeadlessSession(const std::string& deviceId);

}  // namespace Viza
