#pragma once
#include <functional>

#include "engine/in_game.h"

namespace Engine {

class Painter;

/// Draws all that can be seen of the current world: by sorting layer, order, depth and place in the tree,
/// with each canvas as one piece.
void DrawWorld(Painter& painter);

/// What a frame does when everything has found its place. A world without a screen has nothing to do there.
void SetDrawing(std::function<void()> draw);
void DrawFrame();

}  // namespace Engine
