#pragma once
#include <string>

#include "engine/scene_object.h"

namespace Engine {
class Animator;
}

namespace Viza {

/// Gives a bar its share of its track's width.
void SetBarShare(SceneObject& bar, float share, float trackEdges = 0);
/// 0.5 gives "50%".
std::string PercentText(float share);

/// Switches an "Active" screen on or off: at once, or with its own fade.
void TurnScreen(Animator& animator, bool active, bool fast);

}  // namespace Viza
