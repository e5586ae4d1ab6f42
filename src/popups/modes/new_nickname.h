#pragma once
#include <string_view>

#include "engine/routine.h"

namespace Viza {

/// Gives a new player a generated name, which they can change later.
Routine SetNewNickname();
/// If the player has no name because the server can't save anything, returns a text that explains this.
/// Otherwise returns `defaultText`.
std::string_view NicknameErrorOr(std::string_view defaultText);

}  // namespace Viza
