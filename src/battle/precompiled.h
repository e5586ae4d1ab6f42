// Parsed once for the files of one group; CMakeLists.txt lists the groups.
#pragma once
#include "../precompiled.h"

#include "battle/core/battle.h"
#include "battle/core/tuning.h"
