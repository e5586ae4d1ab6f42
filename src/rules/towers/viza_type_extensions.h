#pragma once
#include <string_view>

#include "rules/towers/tower_types.h"

namespace Viza::VizaTypeExtensions {

/// Returns the tower's name in snapshots for the play service, which chooses the actions of some bots. Some
/// towers have a different name there.
std::string_view ToStringForPelk(VizaType type);

/// Whether the value isn't a playable tower.
bool InvalidTypes(VizaType type);

}  // namespace Viza::VizaTypeExtensions
