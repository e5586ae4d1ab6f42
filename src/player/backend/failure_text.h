#pragma once
#include <string_view>

namespace Viza {

/// Returns the message for the player after a failed server function. `reason` comes from ErrorAction or
/// CloudScriptError.
std::string_view FailureText(std::string_view reason);

}  // namespace Viza
