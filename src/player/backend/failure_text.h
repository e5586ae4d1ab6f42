#pragma once
#include <string_view>

namespace Viza {

/// What the player reads when a server function has failed, by the reason that its caller was given.
std::string_view FailureText(std::string_view reason);

}  // namespace Viza
