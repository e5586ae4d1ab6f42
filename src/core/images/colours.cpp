#include "core/images/colours.h"

#include <array>
#include <fstream>
#include <map>
#include <string>

#include "core/images/picture_names.h"
#include "rules/color_helper.h"

namespace Viza {

using Colours = std::array<Colour, kValues<VizaType>.size()>;

static Colours ReadColours() {
  std::map<std::string, Colour> named;  // as the drawings tell them
  std::ifstream file(ASSETS_BUILT "/colours.txt");
  for (std::string name, colour; file >> name >> colour;)
    named[name] = Colour::FromHtml(colour).value_or(Colour());
  Colours colours;
  colours.fill(Colour::Bytes(0xFF, 0xD2, 0x3E));
  for (const auto& [type, name] : kValues<VizaType>)
    if (const auto found = named.find(PictureNames::Named("tower", type)); found != named.end())
      colours[static_cast<std::size_t>(type)] = found->second;
  return colours;
}

Colour ColourOf(VizaType kind) {
  static const auto colours = ReadColours();
  return colours[static_cast<std::size_t>(kind)];
}

Colour ColourOf(Rarity rarity) {
  return Mix(ColorHelper::FromColorCode(ColorHelper::GetRarityColorHexAlt(rarity)), kWhite, 0.45f);
}

}  // namespace Viza
