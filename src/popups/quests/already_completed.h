#pragma once
#include <string_view>

namespace Viza {

/// Logs why the server refused a reward. When it was taken before, what this device knows is out of date: the
/// game starts anew.
void ReloadIfAlreadyCompleted(std::string_view who, std::string_view error);

}  // namespace Viza
