#pragma once
#include <string>
#include <vector>

namespace Engine {
class SceneObject;
}

namespace Viza {

/// The states in which pictures and tests show a screen, each filled in by an operation of its component:
/// "" by `Preview`, "Locked" by `PreviewLocked`. A screen without example data has only "".
std::vector<std::string> PreviewsOf(const Engine::SceneObject& screen);

/// False when the screen has no such state.
bool ShowPreview(const Engine::SceneObject& screen, const std::string& state = {});

}  // namespace Viza
