#pragma once

/// Constants for drawing and touch input.
namespace Viza::Constants {

// The sorting orders of a die's parts
inline constexpr int minVizaSortingOrder = 110;
inline constexpr int vizaSortingOrder1 = 110;  // the face
inline constexpr int vizaSortingOrder2 = 112;  // the pips
inline constexpr int maxVizaSortingOrder = 119;

inline constexpr int maxBackImageHeight = 2560;  // pixels
// in world units; if a touch moves farther, it isn't a tap
inline constexpr float vizaInfoTouchThresholdDistance = 0.1f;
inline constexpr float delaySecForShowCoinEffect = 0.3f;

}  // namespace Viza::Constants
