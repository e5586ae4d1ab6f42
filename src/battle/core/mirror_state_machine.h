#pragma once
#include "battle/core/game_state_machine.h"

namespace Viza {

/// The phases of a duel in which both sides play the same deck. They are the same as in any other duel.
class MirrorStateMachine : public GameStateMachine {};

}  // namespace Viza
