#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/world.h"
#include "records/clans/clan_message_types.h"

namespace Viza {

/// A player has left a clan or was removed, or the clan was deleted. The game that requested this announces
/// it in the chat. If the reply to that game was lost, the server announces it instead.
struct ClanDeparture {
  std::int64_t at = 0;     // Unix seconds
  std::string clan, user;  // `user` has requested it
  CommandMessageTypes command{};
  std::vector<std::string> commandArgs;  // the first is the account or the clan that is gone
  std::vector<std::string> textArgs = {};
};

/// The departures that the chat hasn't processed yet.
inline PerWorld<std::vector<ClanDeparture>> clanDepartures;

}  // namespace Viza
