#pragma once
#include <string_view>

namespace Viza {

/// Returns the message for the player after a failed request. `reason` comes from ErrorAction or
/// CloudScriptError, or is the name of an AccountErrorCode.
std::string_view FailureText(std::string_view reason);

}  // namespace Viza
