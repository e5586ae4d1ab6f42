#pragma once
#include "engine/describe.h"

namespace Engine {

/// What is drawn first lies at the back. Within a layer: order, then depth, then the tree.
enum class SortingLayer { Default, VizaField, Game, UI };
DESCRIBE_ENUM(SortingLayer, Default, VizaField, Game, UI)

}  // namespace Engine
