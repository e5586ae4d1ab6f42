#pragma once
#include <string>
#include <string_view>

#include "engine/draw/colour.h"
#include "rules/towers/tower_types.h"

namespace Viza::ColorHelper {

/// The colour of a rarity's name, as a colour tag takes it.
std::string_view GetRarityColorHex(Rarity rarity);

/// The stronger colours, for names on a light ground.
std::string_view GetRarityColorHexAlt(Rarity rarity);

/// King towers are white, whatever their rarity.
inline Colour GetKingRarityColor(Rarity) { return kWhite; }

/// For what an upgrade improves.
inline constexpr Colour UpgradeColor{0, 1, 0, 1};

/// White for a text that is no colour.
Colour FromColorCode(std::string_view code);
inline Colour GetRarityColor(Rarity rarity) { return FromColorCode(GetRarityColorHex(rarity)); }
/// "#FF8000", without the opacity.
std::string ToHexCode(Colour colour);
/// A colour's part as a byte.
constexpr int To255(float part) { return static_cast<int>(part * 255); }

}  // namespace Viza::ColorHelper
