#pragma once
#include "engine/json_value.h"
#include "online/rooms/room_value.h"

namespace Viza {

/// Converts a room value for services that read JSON.
JsonValue JsonOf(const RoomValue& value);

}  // namespace Viza
