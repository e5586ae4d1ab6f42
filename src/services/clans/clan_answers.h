#pragma once
#include "services/rooms/room_api.h"

namespace Viza {

/// Lets players look for clans.
void AddClanAnswers(RoomApi& api, Database& database);

}  // namespace Viza
