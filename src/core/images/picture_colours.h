#pragma once
#include "engine/draw/colour.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// The main colour of a tower's picture. Gold for None.
Colour ColourOf(VizaType kind);
Colour ColourOf(KingTowerType king);
/// The colour of a rarity, lightened for dark backgrounds.
Colour ColourOf(Rarity rarity);

}  // namespace Viza
