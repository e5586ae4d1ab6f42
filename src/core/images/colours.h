#pragma once
#include "engine/draw/colour.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// The hue that a kind's picture has, for its shots and lights; gold for None.
Colour ColourOf(VizaType kind);

}  // namespace Viza
