#pragma once
#include <string_view>

#include "rules/tower_types.h"

namespace Viza::ColorHelper {

/// The colour of a rarity's name, as a colour tag takes it.
std::string_view GetRarityColorHex(Rarity rarity);

/// The stronger colours, for names on a light ground.
std::string_view GetRarityColorHexAlt(Rarity rarity);

}  // namespace Viza::ColorHelper
