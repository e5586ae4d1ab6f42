// Precompiled header; src/CMakeLists.txt lists the folders that use it.
#pragma once
#include "../precompiled.h"

#include "records/player_records.h"
#include "rules/title_data.h"
#include "services/functions/server_functions.h"
#include "services/rooms/room_service.h"
