#pragma once
#include "rules/towers/tower_types.h"

namespace Viza::VizaHelper {

/// The role of a tower kind.
Family GetFamily(VizaType type);

}  // namespace Viza::VizaHelper
