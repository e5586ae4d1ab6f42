#pragma once

namespace Viza {

/// Bots below this level normally don't power up towers.
inline constexpr int kLeastBotLevelToPowerUp = 9;

}  // namespace Viza
