#pragma once
#include <string>

#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_types.h"
#include "rules/towers/tower_types.h"

namespace Viza::PictureNames {

std::string InFolder(std::string_view folder, std::string_view valueName);
/// Returns the name of the value's picture. For BossType::GrimReaper in the folder "boss", it is
/// "boss/grim_reaper".
template <class E>
std::string InFolder(std::string_view folder, E value) {
  return InFolder(folder, NameOf(value));
}

std::string TowerCard(VizaType type);         // SolarWind: "tower/solar_wind_full_card"
std::string King(KingTowerType type);         // "king/frozen"
std::string KingMugshot(KingTowerType type);  // a round portrait
std::string Chest(ChestType type);
std::string Emoticon(Emoticon::Types type);
/// Returns the default flag for an unknown country code.
std::string Flag(std::string_view countryCode);

}  // namespace Viza::PictureNames
