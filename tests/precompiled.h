// Parsed once for all tests.
#pragma once
#include <gtest/gtest.h>

#include "../src/precompiled.h"

#include "battle/core/battle.h"
#include "core/scenes/base_scene.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "rules/title_data.h"
#include "services/embedded_services.h"
#include "worlds/one_world.h"
#include "worlds/printed_names.h"
