#include "core/images/picture_colours.h"

#include <array>
#include <fstream>
#include <map>
#include <string>

#include "core/images/picture_names.h"
#include "engine/device/assets.h"
#include "rules/color_helper.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// Returns the main colour of a picture, or gold if it is unknown. The colours come from a file that the
/// script for drawing the pictures has written.
static Colour ColourOf(const std::string& picture) {
  static const auto colours = [] {
    std::map<std::string, Colour> read;
    std::ifstream file(GetAssetFolders().built / "colours.txt");
    for (std::string name, colour; file >> name >> colour;)
      read[name] = Colour::FromHtml(colour).value_or(Colour());
    return read;
  }();
  const auto found = colours.find(picture);
  return found == colours.end() ? Colour::FromBytes(0xFF, 0xD2, 0x3E) : found->second;
}

Colour ColourOf(VizaType kind) {
  static const auto colours = [] {
    std::array<Colour, kValues<VizaType>.size()> all;
    for (const auto& [type, name] : kValues<VizaType>)
      all[static_cast<std::size_t>(type)] = ColourOf(PictureNames::InFolder("tower", type));
    return all;
  }();
  return colours[static_cast<std::size_t>(kind)];
}

Colour ColourOf(KingTowerType king) { return ColourOf(PictureNames::King(king)); }

Colour ColourOf(Rarity rarity) {
  return Mix(ColorHelper::FromColorCode(ColorHelper::GetRarityColorHexAlt(rarity)), kWhite, 0.45f);
}

}  // namespace Viza
