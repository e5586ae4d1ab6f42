#pragma once
#include "services/rooms/room_api.h"

namespace Viza {

/// Lets players look for clans, and members read what was said in theirs.
void AddClanAnswers(RoomApi& api, Database& database);

}  // namespace Viza
