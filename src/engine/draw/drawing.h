#pragma once
#include <functional>

#include "engine/in_game.h"

namespace Engine {

class Painter;

/// Draws everything visible in the current world, sorted by layer, order, depth and place in the tree. Each
/// canvas is drawn as one piece.
void DrawWorld(Painter& painter);

/// Sets the function that draws each frame, after its layout. Worlds without a screen have none.
void SetDrawing(std::function<void()> draw);
void DrawFrame();

}  // namespace Engine
