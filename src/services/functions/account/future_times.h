#pragma once
#include "services/functions/server_functions.h"

namespace Viza {

/// Repairs an account after the server's clock was ahead and has been corrected. Moves back the times that
/// were saved meanwhile. Otherwise the player might have to wait for years, for example for tickets. Also
/// renews the deals, and restores mail that only seemed to have expired.
void RepairAfterClockError(FunctionCall& call);

}  // namespace Viza
