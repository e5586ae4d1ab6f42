#pragma once
#include "services/rooms/room_api.h"

namespace Viza {

/// Adds the handlers with which players search for clans, and members read their clan's chat history.
void AddClanHandlers(RoomApi& api, Database& database);

}  // namespace Viza
