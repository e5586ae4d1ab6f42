// Parsed once for the files of one group; CMakeLists.txt lists the groups.
#pragma once
#include "../precompiled.h"

#include "records/player_records.h"
#include "rules/title_data.h"
#include "services/functions/server_functions.h"
