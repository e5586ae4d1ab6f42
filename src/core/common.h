#pragma once
#include <string_view>

#include "engine/describe.h"
#include "rules/towers/tower_types.h"

namespace Viza::Common {

/// The tower of exactly this name or number; None for any other text.
inline VizaType GetVizaTypeFromString(std::string_view name) {
  return ValueOfNameOrNumber<VizaType>(name).value_or(VizaType::None);
}

}  // namespace Viza::Common
