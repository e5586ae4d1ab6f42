#include "core/images/picture_names.h"

#include <algorithm>

#include "engine/string_utils.h"
#include "rules/country_codes.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/towers/viza_type.h"

namespace Viza::PictureNames {

std::string InFolder(std::string_view folder, std::string_view valueName) {
  return std::string(folder) + "/" + ToSnakeCase(valueName);
}

std::string TowerCard(VizaType type) { return InFolder("tower", type) + "_full_card"; }
std::string King(KingTowerType type) { return InFolder("king", type); }
std::string KingMugshot(KingTowerType type) { return King(type) + "_mugshot"; }

std::string Chest(ChestType type) {
  const ChestBoxType box = ChestTypeHelper::GetChestBoxType(type);
  return "pool/shop_chest_" + ToLower(NameOf(box == ChestBoxType::Card ? ChestBoxType::Gold : box));
}

std::string Emoticon(Emoticon::Types type) { return InFolder("emoticon", type); }

std::string Flag(std::string_view countryCode) {
  const bool isKnown = std::ranges::count(kCountryCodes, countryCode) > 0;
  return "flag/" + std::string(isKnown ? countryCode : "default");
}

}  // namespace Viza::PictureNames
