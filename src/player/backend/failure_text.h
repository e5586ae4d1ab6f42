#pragma once
#include <string_view>

namespace Viza {

/// Returns the message for the player after a failed server function. `reason` is the one passed to
/// ErrorAction.
std::string_view FailureText(std::string_view reason);

}  // namespace Viza
