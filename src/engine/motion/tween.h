#pragma once
#include <functional>
#include <memory>

#include "engine/describe.h"
#include "engine/geometry.h"

namespace Engine {

class SceneObject;
class Slider;

/// How a motion is distributed over its duration.
DEFINE_ENUM(Ease, Linear, CubicInOut, QuadIn, QuadOut, QuartOut, QuartInOut, BackIn, BackOut)
/// Returns the progress of a motion, from 0 to 1. `fraction` is the part of its duration that has passed.
/// With BackIn and BackOut, the progress can be below 0 or above 1.
float Eased(Ease ease, float fraction);

struct TweenSettings {
  float seconds = 0;  // if `seconds` and `delay` are 0, the tween ends within the call that creates it
  float delay = 0;
  Ease ease = Ease::Linear;
  std::function<void()> onStart = {};  // called after the delay
  std::function<void()> onEnd = {};    // called once, after the last update
};

/// A handle of a running motion, which continues if the handle is destroyed.
class Tween {
 public:
  Tween() = default;
  bool IsRunning() const;
  /// Stops where it is, without `onEnd`.
  void Cancel();

  struct State;
  explicit Tween(std::weak_ptr<State> state) : m_state(std::move(state)) {}

 private:
  std::weak_ptr<State> m_state;
};

// Tweens belong to an object: they continue while it is inactive, and end silently when it is destroyed. The
// last update gives exactly the end value. A new tween doesn't stop older ones.
//
//     TweenPosition(icon, {0, 120}, {.seconds = 0.3f, .ease = Ease::BackOut, .onEnd = [this] { Close(); }});

Tween TweenValue(SceneObject& object, float from, float to, std::function<void(float)> update,
                 TweenSettings settings);
// These begin at the value that the object has when the delay is over.
Tween TweenPosition(SceneObject& object, Vec2 to, TweenSettings settings);  // the local position
Tween TweenScale(SceneObject& object, Vec2 to, TweenSettings settings);
Tween TweenRotation(SceneObject& object, float degrees, TweenSettings settings);
Tween TweenSlider(Slider& slider, float to, TweenSettings settings);

void CancelTweens(const SceneObject& object);

/// Advances all tweens. Called in each frame.
void RunTweens();

}  // namespace Engine
