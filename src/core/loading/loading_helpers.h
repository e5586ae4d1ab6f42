#pragma once
#include <string>

#include "engine/scene_object.h"

namespace Engine {
class Animator;
}

namespace Viza {

/// Sets the bar's width to `fraction` of its parent's width, after `trackPadding` is subtracted from that.
void SetBarProgress(SceneObject& bar, float fraction, float trackPadding = 0);
/// 0.5 gives "50%".
std::string PercentText(float fraction);

/// Shows or hides a loading screen. With `fast`, it disappears without fading out.
void SetScreenActive(Animator& animator, bool active, bool fast);

}  // namespace Viza
