#pragma once
#include <string_view>

#include "rules/towers/tower_types.h"

namespace Viza::VizaTypeExtensions {

/// The kind's name as the play service knows it.
std::string_view ToStringForPelk(VizaType type);

/// Whether the number stands for no playable tower.
bool InvalidTypes(VizaType type);

}  // namespace Viza::VizaTypeExtensions
