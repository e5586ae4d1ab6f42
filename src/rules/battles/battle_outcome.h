#pragma once
#include "engine/describe.h"

namespace Viza {

/// How a battle ended for one of its players. Whoever wants to know asks the result or the history for their
/// Outcome(), and gets the same answer; what else they tell is which side was whose, and why.
DEFINE_ENUM(BattleOutcome, Won, Lost, Draw, Void)

}  // namespace Viza
