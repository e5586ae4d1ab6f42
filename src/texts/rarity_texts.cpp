/*
 * Produces the names of rarities, plain or wrapped in colour and size tags, and joins several of
 * them into a list. The other functions build on GetRarity, which returns an empty view for an
 * unknown rarity.
 */
#include "texts/rarity_texts.h"

#include "engine/format.h"
#include "rules/color_helper.h"
#include "texts/common.h"
#include "texts/text_formats.h"
#include "texts/towers.h"

namespace Viza {

static std::string AddColourTag(std::string_view color, std::string_view text) {
  return Format("<color={0}>{1}</color>", color, text);
}

std::string_view Texts::GetRarity(Rarity rarity) {
  switch (rarity) {
    case Rarity::Common:
      return rarityCommon();
    case Rarity::Rare:
      return rarityRare();
    case Rarity::Epic:
      return rarityEpic();
    case Rarity::Legend:
      return rarityLegend();
    default:
      return {};
  }
}

std::string Texts::GetRarityTower(Rarity rarity) {
  const std::string_view name = GetRarity(rarity);
  // Without this check, an unknown rarity would give a space and the word for tower.
  return name.empty() ? std::string() : Format("{0} {1}", name, towerText());
}

std::string Texts::GetColorTagged(Rarity rarity, std::string_view customString) {
  const std::string_view text = customString.empty() ? GetRarity(rarity) : customString;
  // A rarity with a gradient gets no colour tag, even for a customString. GetColorTaggedAlt always
  // adds one.
  if (GetGradientEnabled(rarity)) return std::string(text);
  return AddColourTag(ColorHelper::GetRarityColorHex(rarity), text);
}

std::string Texts::GetColorTaggedAlt(Rarity rarity, std::string_view customString) {
  return AddColourTag(ColorHelper::GetRarityColorHexAlt(rarity),
                      customString.empty() ? GetRarity(rarity) : customString);
}

std::string Texts::GetRarityRichText(std::span<const Rarity> rarities) {
  std::string text;
  for (const Rarity rarity : rarities) {
    text += GetColorTaggedAlt(rarity);
    // The end is recognised by value, so the rarities must be distinct: a repeat of the last one
    // would end the list early.
    if (rarity == rarities.back()) break;
    text += common_commaOr();
  }
  return text;
}

void Texts::GetRarityRichTextAlt(std::span<const Rarity> rarities, std::string& first, std::string& last,
                                 float scale) {
  first.clear();
  last.clear();
  for (const Rarity rarity : rarities) {
    const std::string name = GetSizeTagged(GetColorTaggedAlt(rarity), scale);
    if (rarity == rarities.back()) {
      last = name;
      break;
    }
    first += name;
    // Leaves out the separator after the last name in `first`: three rarities A, B, C give "A, B"
    // and "C" if the separator is ", ". A single rarity ends the loop above, so the index size - 2
    // is only computed for two or more.
    if (rarity != rarities[rarities.size() - 2]) first += common_commaOr();
  }
}

}  // namespace Viza
