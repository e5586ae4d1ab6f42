#pragma once
#include <gtest/gtest.h>

#include "../src/precompiled.h"

#include "battle/core/battle.h"
#include "battle/core/towers/king_tower_base.h"
#include "core/app_service.h"
#include "core/scenes/base_scene.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "fixtures/one_world.h"
#include "fixtures/printed_names.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "rules/title_data.h"
#include "services/embedded_services.h"
