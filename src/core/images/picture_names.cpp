#include "core/images/picture_names.h"

#include "engine/letters.h"
#include "rules/rewards/chest_type_helper.h"

namespace Viza::PictureNames {

/// SolarWind is solar_wind.
static std::string SnakeCase(std::string_view valueName) {
  std::string name;
  for (const char letter : valueName) {
    if (ToLower(letter) != letter && !name.empty()) name += '_';
    name += ToLower(letter);
  }
  return name;
}

std::string Named(std::string_view folder, std::string_view valueName) {
  return std::string(folder) + "/" + SnakeCase(valueName);
}

std::string TowerCard(VizaType type) { return Named("tower", type) + "_full_card"; }
std::string King(KingTowerType type) { return Named("king", type); }

std::string Chest(ChestType type) {
  return "pool/shop_chest_" + ToLower(NameOf(ChestTypeHelper::GetChestBoxType(type)));
}

}  // namespace Viza::PictureNames
