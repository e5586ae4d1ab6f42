#pragma once
#include <string>
#include <string_view>

#include "engine/draw/colour.h"
#include "rules/towers/tower_types.h"

namespace Viza::ColorHelper {

/// Returns the colour of a rarity's name, in the format of colour tags.
std::string_view GetRarityColorHex(Rarity rarity);

/// Stronger colours, for names on a light background.
std::string_view GetRarityColorHexAlt(Rarity rarity);

/// King towers are white, whatever their rarity.
inline Colour GetKingRarityColor(Rarity) { return kWhite; }

/// Marks what changes at a chest's next level. Chances always have this colour.
inline constexpr Colour UpgradeColor{0, 1, 0, 1};

/// Returns white if the text isn't a colour.
Colour FromColorCode(std::string_view code);
inline Colour GetRarityColor(Rarity rarity) { return FromColorCode(GetRarityColorHex(rarity)); }
/// Returns text such as "#FF8000", without the opacity.
std::string ToHexCode(Colour colour);
/// Converts a colour component from the range 0 to 1 into a byte.
constexpr int To255(float part) { return static_cast<int>(part * 255); }

}  // namespace Viza::ColorHelper
