#include "rules/color_helper.h"

namespace Viza {

std::string_view ColorHelper::GetRarityColorHex(Rarity rarity) {
  switch (rarity) {
    case Rarity::Common:
      return "#A1B9D9";
    case Rarity::Rare:
      return "#E2B68A";
    case Rarity::Epic:
      return "#E9A7EA";
    case Rarity::Legend:
      return "#EEF190";
    default:
      return "#A7A7A7";
  }
}

std::string_view ColorHelper::GetRarityColorHexAlt(Rarity rarity) {
  switch (rarity) {
    case Rarity::Rare:
      return "#00B9FA";
    case Rarity::Epic:
      return "#DF1DFF";
    case Rarity::Legend:
      return "#FFC000";
    default:
      return "#CDD1D6";
  }
}

Colour ColorHelper::FromColorCode(std::string_view code) { return Colour::FromHtml(code).value_or(kWhite); }

std::string ColorHelper::ToHexCode(Colour colour) {
  std::string code = "#";
  for (const float part : {colour.r, colour.g, colour.b})
    for (const int digit : {To255(part) / 16, To255(part) % 16}) code += "0123456789ABCDEF"[digit];
  return code;
}

}  // namespace Viza
