#pragma once
#include "engine/json_value.h"
#include "online/rooms/room_value.h"

namespace Viza {

/// A room's value for a service that reads JSON.
JsonValue JsonOf(const RoomValue& value);

}  // namespace Viza
