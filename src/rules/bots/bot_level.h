#pragma once

namespace Viza {

/// Worse bots cannot power up: they would pay for nothing.
inline constexpr int kLeastBotLevelToPowerUp = 9;

}  // namespace Viza
