#pragma once
#include <string>
#include <vector>

#include "engine/scene_object.h"

namespace Viza {

/// Returns a message for each text that touches another text beside it, or the rim of its panel, card or
/// button.
std::vector<std::string> FindTouchingTexts(const SceneObject& shown);
/// Returns a message for each picture or text that overlaps the name of a player or clan. Ignores
/// backgrounds.
std::vector<std::string> FindOverlappedNames(const SceneObject& shown);

}  // namespace Viza
