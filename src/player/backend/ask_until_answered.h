#pragma once
#include <functional>

#include "engine/routine.h"

namespace Viza {

/// Asks the services for something that a screen needs: again and again with growing pauses, until they have
/// answered. `ask` ends in one of its callbacks.
Routine AskUntilAnswered(
    std::function<void(std::function<void()> onAnswer, std::function<void()> onFailed)> ask);

}  // namespace Viza
