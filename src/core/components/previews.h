#pragma once
#include <string>
#include <vector>

namespace Engine {
class SceneObject;
}

namespace Viza {

/// Returns the names of the screen's preview states, for pictures and tests. The state "Locked" stands for
/// the operation `PreviewLocked` of the screen's components, and "" for `Preview`. "" is always included.
std::vector<std::string> PreviewStatesOf(const Engine::SceneObject& screen);

/// Shows the screen in one of its preview states. Returns false if it has no such state.
bool ShowPreview(const Engine::SceneObject& screen, const std::string& state = {});

}  // namespace Viza
