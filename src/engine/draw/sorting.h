#pragma once
#include "engine/describe.h"

namespace Engine {

/// From back to front. Within a layer, canvases and sprites are sorted by order, then depth, then place in
/// the tree.
enum class SortingLayer { Default, VizaField, Game, UI };
DESCRIBE_ENUM(SortingLayer, Default, VizaField, Game, UI)

}  // namespace Engine
