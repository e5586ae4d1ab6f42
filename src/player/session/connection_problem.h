#pragma once
#include <string>
#include <string_view>

namespace Viza {

/// What keeps this player from the services, the rooms or an opponent, in his words. `otherwise` when nobody
/// has told.
std::string ConnectionProblem(std::string_view otherwise);

}  // namespace Viza
