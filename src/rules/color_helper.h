#pragma once
#include <string>
#include <string_view>

#include "engine/draw/colour.h"
#include "rules/towers/tower_types.h"

namespace Viza::ColorHelper {

/// Returns the rarity's colour as text, such as "#A1B9D9".
std::string_view GetRarityColorHex(Rarity rarity);

/// Returns the rarity's colour from a second palette.
std::string_view GetRarityColorHexAlt(Rarity rarity);

/// Returns the text colour for kings in the description of a chest. It is white for every rarity.
inline Colour GetKingRarityColor(Rarity) { return kWhite; }

/// In the description of a chest: the colour of all probabilities, and of values that change at the chest's
/// next level.
inline constexpr Colour UpgradeColor{0, 1, 0, 1};

/// Returns white if the text isn't a colour.
Colour FromColorCode(std::string_view code);
inline Colour GetRarityColor(Rarity rarity) { return FromColorCode(GetRarityColorHex(rarity)); }
/// Returns text such as "#FF8000", without the opacity.
std::string ToHexCode(Colour colour);
/// Converts a colour component from the range 0 to 1 to the range 0 to 255.
constexpr int To255(float part) { return static_cast<int>(part * 255); }

}  // namespace Viza::ColorHelper
