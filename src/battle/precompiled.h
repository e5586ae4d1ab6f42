// The precompiled header of the library "battle" in src/CMakeLists.txt.
#pragma once
#include "../precompiled.h"

#include "battle/core/battle.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "battle/core/tuning.h"
#include "rules/title_data.h"
