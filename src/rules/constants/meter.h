#pragma once

/// For measuring the damage per second to the monsters on one side. Times are in seconds.
namespace Viza::Constants {

inline constexpr float DPSDuration = 2.0f;  // the measured period
inline constexpr float DPSInterval = 0.1f;  // damage is summed up in intervals of this length

}  // namespace Viza::Constants
