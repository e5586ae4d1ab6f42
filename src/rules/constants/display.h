#pragma once

/// How the battle's field is drawn and touched.
namespace Viza::Constants {

// Parts of a die lie between these orders, and rise together while it is dragged
inline constexpr int minVizaSortingOrder = 110;
inline constexpr int vizaSortingOrder1 = 110;  // its face
inline constexpr int vizaSortingOrder2 = 112;  // its pips
inline constexpr int maxVizaSortingOrder = 119;

inline constexpr int maxBackImageHeight = 2560;                // pixels
inline constexpr float vizaInfoTouchThresholdDistance = 0.1f;  // a touch that moves less is a tap
inline constexpr float delaySecForShowCoinEffect = 0.3f;

}  // namespace Viza::Constants
