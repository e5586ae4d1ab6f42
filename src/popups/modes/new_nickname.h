#pragma once
#include <string_view>

#include "engine/routine.h"

namespace Viza {

/// Gives the player a first name, which can be changed later.
Routine SetNewNickname();
/// What keeps a player from a game who has no name yet, where that is known; else `otherwise`.
std::string_view NicknameProblem(std::string_view otherwise);

}  // namespace Viza
