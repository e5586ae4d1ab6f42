#pragma once
#include <string>
#include <vector>

namespace Engine {
class SceneObject;
}

namespace Viza {

/// Returns the states in which a screen can be previewed for pictures and tests. They are operations of its
/// components: "Locked" stands for `PreviewLocked`, and "", which is always included, for `Preview`.
std::vector<std::string> PreviewsOf(const Engine::SceneObject& screen);

/// Shows the screen in one of its preview states. Returns false if it has no such state.
bool ShowPreview(const Engine::SceneObject& screen, const std::string& state = {});

}  // namespace Viza
