#pragma once
#include <string>

#include "engine/scene_object.h"

namespace Engine {
class Animator;
}

namespace Viza {

/// Sets the bar's width to a share of its parent's width minus `trackEdges`.
void SetBarShare(SceneObject& bar, float share, float trackEdges = 0);
/// 0.5 gives "50%".
std::string PercentText(float share);

/// Shows or hides a screen whose animator has the parameter "Active". Without `fast`, the screen fades.
void TurnScreen(Animator& animator, bool active, bool fast);

}  // namespace Viza
