#pragma once
#include <string>
#include <vector>

#include "engine/scene_object.h"

namespace Viza {

/// Returns a message for each text that touches the rim of its panel, card or button, or that is too close to
/// another text.
std::vector<std::string> FindTouchingTexts(const SceneObject& shown);
/// Returns a message for each picture or text that overlaps the name of a player or clan. Ignores
/// backgrounds.
std::vector<std::string> FindOverlappedNames(const SceneObject& shown);

}  // namespace Viza
