#pragma once
#include <string>
#include <vector>

#include "engine/world.h"

namespace Viza {

/// What a player's game is to hear without asking. The keys are the game's own, as "Inbox".
struct PushMessage {
  std::string user;
  std::string action, value = {};
};

/// Of this turn of the services; they go out at its end, to those who are connected.
inline PerWorld<std::vector<PushMessage>> pushMessages;

}  // namespace Viza
