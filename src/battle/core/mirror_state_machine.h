#pragma once
#include "battle/core/game_state_machine.h"

namespace Viza {

/// A duel in which both sides play the same deck. It has the same phases as any other duel.
class MirrorStateMachine : public GameStateMachine {};

}  // namespace Viza
