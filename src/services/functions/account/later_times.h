#pragma once
#include "services/functions/server_functions.h"

namespace Viza {

/// The calendar ran ahead and was set right. What was dated meanwhile would keep the player waiting, perhaps
/// for years: it counts as done today. Letters that only seemed too old come back.
void ForgetLaterTimes(FunctionCall& call);

}  // namespace Viza
