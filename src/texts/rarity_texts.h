#pragma once
#include <span>
#include <string>
#include <string_view>

#include "rules/towers/tower_types.h"

/// The names of rarities, also with colour tags. A non-empty `customString` replaces the name.
namespace Viza::Texts {

std::string_view GetRarity(Rarity rarity);
inline std::string_view GetRarityTowerShort(Rarity rarity) { return GetRarity(rarity); }
std::string GetRarityTower(Rarity rarity);
/// Whether cards and rewards show names of this rarity with a gradient instead of a single colour.
inline bool GetGradientEnabled(Rarity rarity) { return rarity == Rarity::Legend; }
std::string GetColorTagged(Rarity rarity, std::string_view customString = {});
std::string GetColorTaggedAlt(Rarity rarity, std::string_view customString = {});
std::string GetRarityRichText(std::span<const Rarity> rarities);
/// Returns the last name in `last` and all others in `first`, for patterns such as "{0} or {1}".
void GetRarityRichTextAlt(std::span<const Rarity> rarities, std::string& first, std::string& last,
                          float scale);

}  // namespace Viza::Texts
