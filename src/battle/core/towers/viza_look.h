#pragma once
#include <span>

#include "engine/geometry.h"

namespace Viza {

/// A rate as a die wears it. The sum of some hundredths can lie a hair below the percent that it means.
inline int WholePercent(float rate) { return static_cast<int>(rate * 100 + 0.001f); }

/// What a die shows beyond its face and pips. Each kind fills in what it has; views draw it without knowing a
/// rule.
struct VizaLook {
  static constexpr float kNoClock = -1;
  int face = 0;              // which of its pictures, if it has several
  bool strong = false;       // in the pattern or mode that makes it strong
  bool skillActive = false;  // the same for its tower skill
  int number = 0;            // written on it; 0: nothing
  int lamps = 0;             // of a row of lamps, as many burn; below 0 they burn down
  int lampsInRow = 10;
  float gauge = 0;         // glows: 0 to 1
  float clock = kNoClock;  // how far its hand has gone round: 0 to 1
  int clockStep = 6;       // degrees that the hand goes with each tick
  bool rainbow = false;    // its pips change their colours all the time
  // How it moves by itself
  float turns = 0;                // of its emblem, each second
  float beats = 0;                // each second; the dice of a side beat together
  std::span<const float> lights;  // that blink on its rim, and how far each was when it began; none: off
  float lightsSpeed = 1;
  // A line that leads from it: to the neighbour that the player sees right of it or below, or, for crosses,
  // along the whole pattern
  bool horizontal = false, vertical = false;
  std::span<const Vec2> satellites;  // in the world
  const Vec2* beam = nullptr;        // start and end of a beam that shines, in the world
};

}  // namespace Viza
