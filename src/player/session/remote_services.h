#pragma once
#include <string>

namespace Viza {

/// Connects the clients of the current world to a server at "http://HOST:PORT": accounts and content by HTTP,
/// rooms and chat by UDP. "http://" and the default port can be omitted. Throws std::invalid_argument if the
/// address has another format.
void UseRemoteServer(const std::string& address);
/// Tells the server regularly that the signed-in player is there. Call it often, even while the game is
/// minimised.
void ReportPresence();

}  // namespace Viza
