// Headers that nearly every file needs, parsed once for each library in CMakeLists.txt.
#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include "engine/component_type.h"
#include "engine/format.h"
#include "engine/json.h"
#include "engine/world.h"

// Precompiled, because each of these headers would add about a tenth of a second to every file that includes
// it.
#include "rules/battles/battle_types.h"
#include "rules/towers/tower_types.h"
