#pragma once
#include "services/functions/server_functions.h"

namespace Viza {

/// Repairs an account after the system's clock was ahead and has been corrected. Times that were saved
/// meanwhile would keep the player waiting, perhaps for years, so they are moved back, and the deals are
/// renewed. Mail that only seemed to have expired is restored.
void ForgetLaterTimes(FunctionCall& call);

}  // namespace Viza
