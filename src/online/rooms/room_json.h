#pragma once
#include "engine/json_value.h"
#include "online/rooms/room_value.h"

namespace Viza {

JsonValue JsonOf(const RoomValue& value);

}  // namespace Viza
