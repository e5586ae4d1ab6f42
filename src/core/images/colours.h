#pragma once
#include "engine/draw/colour.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// The hue that a kind's picture has, for its shots and lights; gold for None.
Colour ColourOf(VizaType kind);
Colour ColourOf(KingTowerType king);
/// The hue of a rarity's frames, light enough for words on dark ground.
Colour ColourOf(Rarity rarity);

}  // namespace Viza
