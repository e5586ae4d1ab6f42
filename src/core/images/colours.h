#pragma once
#include "engine/draw/colour.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// The main colour of a tower's picture, for its shots and lights. Gold for None.
Colour ColourOf(VizaType kind);
Colour ColourOf(KingTowerType king);
/// The colour of a rarity, lightened for text on a dark background.
Colour ColourOf(Rarity rarity);

}  // namespace Viza
