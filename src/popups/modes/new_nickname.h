#pragma once
#include "engine/routine.h"

namespace Viza {

/// Gives the player a first name, which can be changed later.
Routine SetNewNickname();

}  // namespace Viza
