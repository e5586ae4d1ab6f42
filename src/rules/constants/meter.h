#pragma once

/// How the damage per second of a side is measured. Times in seconds.
namespace Viza::Constants {

inline constexpr float DPSDuration = 2.0f;  // over how long
inline constexpr float DPSInterval = 0.1f;  // in which steps it is gathered

}  // namespace Viza::Constants
