#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/world.h"
#include "records/clans/clan_message_types.h"

namespace Viza {

/// Somebody is out of a clan, or it has ended. The game that has asked for it tells the others in the chat.
/// An answer can be lost: then the services speak for it.
struct ClanDeparture {
  std::int64_t at = 0;     // Unix seconds
  std::string clan, user;  // who has asked for it
  CommandMessageTypes command{};
  std::vector<std::string> commandArgs;  // first whom or what it is about
  std::vector<std::string> textArgs = {};
};

/// Those of which the chat has not heard yet.
inline PerWorld<std::vector<ClanDeparture>> clanDepartures;

}  // namespace Viza
