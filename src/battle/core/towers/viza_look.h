#pragma once
#include <array>
#include <span>

#include "engine/geometry.h"

namespace Viza {

/// Converts a rate to the percentage shown on a die. The small addition makes up for rounding errors.
inline int ToWholePercent(float rate) { return static_cast<int>(rate * 100 + 0.001f); }

/// The appearance of a die besides its kind's colours and its pips. Each kind sets what it needs, so the
/// views can draw it without knowing the rules of the kind.
struct VizaLook {
  static constexpr float kNoRing = -1;
  int imageIndex = 0;        // index of its image, if the kind has several
  bool strong = false;       // whether it glows, for example because it is in a strong pattern or mode
  bool skillActive = false;  // whether it glows more brightly, usually because its tower skill is active
  int shownNumber = 0;       // written on it; 0: nothing
  int litLampCount = 0;      // number of lit lamps, or a negative level while a laser's lamps go out
  int lampCount = 10;
  float glow = 0;                // brightness of its glow, 0 to 1
  float ringProgress = kNoRing;  // how full the ring of light around it is, 0 to 1
  int ringStepDegrees = 6;       // degrees by which the ring grows in each step
  bool rainbow = false;          // its pips change colour continuously
  float turnsPerSecond = 0;      // rotations of its emblem per second
  float pulsesPerSecond = 0;     // pulses per second; all dice of a side pulse together
  // The phase at which each light on its rim begins to blink, 0 to 1. Empty if it has no lights.
  std::span<const float> lightPhases;
  float blinkSpeed = 1;
  // Whether a line connects the die to its right neighbour (`hasHorizontalLine`) and to the one below it
  // (`hasVerticalLine`), as seen on the screen.
  bool hasHorizontalLine = false, hasVerticalLine = false;
  // Whether the two lines through a Cross or RedCross die are filled with dice of its kind.
  std::array<bool, 2> isLineFilled{};
  std::span<const Vec2> satellites;  // positions in world coordinates
  const Vec2* beam = nullptr;        // start and end of its laser beam in world coordinates, or null
};

}  // namespace Viza
