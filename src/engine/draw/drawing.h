#pragma once
#include <functional>

#include "engine/using_engine.h"

namespace Engine {

class Painter;

/// Draws everything visible in the current world. Canvases and SortedGraphics are sorted by layer, order,
/// depth and place in the tree. Other graphics keep the order of the tree within their canvas.
void DrawWorld(Painter& painter);

/// Sets the function that draws each frame, after its layout. By default, no frames are drawn.
void SetDrawCallback(std::function<void()> draw);
void DrawFrame();

}  // namespace Engine
