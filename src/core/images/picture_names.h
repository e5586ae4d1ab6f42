#pragma once
#include <string>

#include "rules/rewards/chest_types.h"
#include "rules/towers/tower_types.h"

/// The names of pictures that follow from the value that they show.
namespace Viza::PictureNames {

std::string TowerCard(VizaType type);  // SolarWind: "tower/solar_wind_full_card"
std::string King(KingTowerType type);  // "king/frozen"
std::string Chest(ChestType type);

}  // namespace Viza::PictureNames
