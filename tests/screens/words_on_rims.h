#pragma once
#include <string>
#include <vector>

#include "engine/scene_object.h"

namespace Viza {

/// Words that touch the rim of the panel, card or button on which they stand, or the words beside them.
std::vector<std::string> WordsOnRims(const SceneObject& shown);
/// Pictures and words that a player's or a clan's name runs into.
std::vector<std::string> ThingsUnderNames(const SceneObject& shown);

}  // namespace Viza
