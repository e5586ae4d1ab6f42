#pragma once
#include <string>
#include <vector>

namespace Engine {
class SceneObject;
}

namespace Viza {

/// Returns the states in which a screen can be previewed for pictures and tests. Each is an operation of its
/// component: "" stands for `Preview`, "Locked" for `PreviewLocked`. A screen without example data has only
/// "".
std::vector<std::string> PreviewsOf(const Engine::SceneObject& screen);

/// Returns false if the screen has no such state.
bool ShowPreview(const Engine::SceneObject& screen, const std::string& state = {});

}  // namespace Viza
