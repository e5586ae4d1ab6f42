#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/world.h"
#include "records/clans/clan_message_types.h"

namespace Viza {

/// A player has left a clan or was removed, or the clan was deleted. The client that requested the change
/// announces it in the chat. If the client doesn't, for example because the reply was lost, the server does.
struct ClanDeparture {
  std::int64_t at = 0;     // Unix seconds
  std::string clan, user;  // `user` is the player who requested it
  CommandMessageTypes command{};
  std::vector<std::string> commandArgs;  // begins with the id of the former member or the deleted clan
  std::vector<std::string> textArgs = {};
};

/// The departures that the chat hasn't processed yet.
inline PerWorld<std::vector<ClanDeparture>> clanDepartures;

}  // namespace Viza
