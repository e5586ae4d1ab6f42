#include "core/picture_names.h"

#include <cctype>

#include "rules/chest_type_helper.h"

namespace Viza::PictureNames {

static char Lower(char letter) { return static_cast<char>(std::tolower(static_cast<unsigned char>(letter))); }

std::string TowerCard(VizaType type) {
  std::string name = "tower/";
  for (const char letter : NameOf(type)) {
    if (std::isupper(static_cast<unsigned char>(letter)) && name.back() != '/') name += '_';
    name += Lower(letter);
  }
  return name + "_full_card";
}

std::string Chest(ChestType type) {
  std::string name = "pool/shop_chest_";
  for (const char letter : NameOf(ChestTypeHelper::GetChestBoxType(type))) name += Lower(letter);
  return name;
}

}  // namespace Viza::PictureNames
