#pragma once
#include <string>

#include "rules/towers/tower_types.h"

namespace Viza::VizaHelper {

/// Formats a value of a tower or king with its unit. `additional` formats it as a gain: "+12", or an empty
/// text for 0. Percentages contain a size tag unless `withoutTag` is set.
std::string GetText(float value, Common::Unit unit, bool additional, bool withoutTag = false);

}  // namespace Viza::VizaHelper
