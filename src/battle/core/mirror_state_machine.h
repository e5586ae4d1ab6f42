#pragma once
#include "battle/core/game_state_machine.h"

namespace Viza {

/// A duel in which both sides play the same deck: its phases are those of any duel.
class MirrorStateMachine : public GameStateMachine {};

}  // namespace Viza
