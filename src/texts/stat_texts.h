#pragma once
#include <string>

#include "rules/towers/tower_types.h"

namespace Viza::VizaHelper {

/// A tower's statistic in its unit. With `additional` it is what an upgrade adds: "+12", and nothing for 0.
/// The texts hold tags, which `withoutTag` leaves out of percentages.
std::string GetText(float value, Common::Unit unit, bool additional, bool withoutTag = false);

}  // namespace Viza::VizaHelper
