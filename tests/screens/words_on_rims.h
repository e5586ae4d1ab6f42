#pragma once
#include <string>
#include <vector>

#include "engine/scene_object.h"

namespace Viza {

/// Finds texts that touch the rim of their panel, card or button, or the text next to them.
std::vector<std::string> WordsOnRims(const SceneObject& shown);
/// Finds pictures and texts that overlap the name of a player or clan.
std::vector<std::string> ThingsUnderNames(const SceneObject& shown);

}  // namespace Viza
