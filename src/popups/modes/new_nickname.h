#pragma once
#include <string_view>

#include "engine/routine.h"

namespace Viza {

/// Gives a new player a generated name, which they can change later.
Routine SetNewNickname();
/// Returns why a player without a name can't play, if the reason is known. Otherwise returns `otherwise`.
std::string_view NicknameProblem(std::string_view otherwise);

}  // namespace Viza
