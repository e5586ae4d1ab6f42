#pragma once
#include <string_view>

#include "rules/towers/tower_types.h"

namespace Viza::VizaTypeExtensions {

/// Returns the tower's name in the play service.
std::string_view ToStringForPelk(VizaType type);

/// Whether the value isn't a playable tower.
bool InvalidTypes(VizaType type);

}  // namespace Viza::VizaTypeExtensions
