#include "core/images/picture_names.h"

#include <cctype>

#include "rules/rewards/chest_type_helper.h"

namespace Viza::PictureNames {

static char Lower(char letter) { return static_cast<char>(std::tolower(static_cast<unsigned char>(letter))); }

/// SolarWind is solar_wind.
static std::string SnakeCase(std::string_view valueName) {
  std::string name;
  for (const char letter : valueName) {
    if (std::isupper(static_cast<unsigned char>(letter)) && !name.empty()) name += '_';
    name += Lower(letter);
  }
  return name;
}

std::string TowerCard(VizaType type) { return "tower/" + SnakeCase(NameOf(type)) + "_full_card"; }
std::string King(KingTowerType type) { return "king/" + SnakeCase(NameOf(type)); }

std::string Chest(ChestType type) {
  std::string name = "pool/shop_chest_";
  for (const char letter : NameOf(ChestTypeHelper::GetChestBoxType(type))) name += Lower(letter);
  return name;
}

}  // namespace Viza::PictureNames
