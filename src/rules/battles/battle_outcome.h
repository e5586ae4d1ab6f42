#pragma once
#include "engine/describe.h"

namespace Viza {

/// How a battle ended for one of its players.
DEFINE_ENUM(BattleOutcome, Won, Lost, Draw, Void)

}  // namespace Viza
