#pragma once
#include "engine/describe.h"

namespace Viza {

/// How a battle ended for one of its players. The battle's result and its entry in the history both return
/// this from `Outcome()`.
DEFINE_ENUM(BattleOutcome, Won, Lost, Draw, Void)

}  // namespace Viza
