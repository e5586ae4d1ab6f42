#pragma once
#include <string>
#include <vector>

#include "engine/world.h"

namespace Viza {

/// A message that the server sends to a player's game without a request. `action` is a key that the game
/// knows, such as "Inbox".
struct PushMessage {
  std::string user;
  std::string action, value = {};
};

/// The messages that the server sends at the end of its current step, to players who are connected.
inline PerWorld<std::vector<PushMessage>> pushMessages;

}  // namespace Viza
