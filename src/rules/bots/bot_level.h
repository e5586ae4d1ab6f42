#pragma once

namespace Viza {

/// The lowest level at which bots follow the play service's advice to power up towers.
inline constexpr int kMinBotLevelToPowerUp = 9;

}  // namespace Viza
