// The precompiled header of the library "lobby" in src/CMakeLists.txt.
#pragma once
#include "../precompiled.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/popup_manager.h"
#include "core/scenes/base_scene.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "online/accounts/account_calls.h"
#include "online/rooms/room_client.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "records/clans/clan_records.h"
#include "rules/title_data.h"
