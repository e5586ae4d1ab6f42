#pragma once
#include "rules/towers/tower_types.h"

namespace Viza::VizaHelper {

Family GetFamily(VizaType type);

}  // namespace Viza::VizaHelper
