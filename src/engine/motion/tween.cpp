/*
 * Runs motions that change a value over time. The functions that create tweens pass a getter and a
 * setter through TweenFromCurrent to StartTween, which either finishes the tween at once or adds
 * its state to `s_tweens`. RunTweens advances the states in this list and then removes those that
 * have ended. The list owns the states, while a Tween handle holds only a weak reference and
 * reports that nothing is running once the state is gone.
 */
#include "engine/motion/tween.h"

#include <cmath>
#include <vector>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scene_object.h"
#include "engine/ui/slider.h"
#include "engine/world.h"

namespace Engine {

float Eased(Ease ease, float t) {
  constexpr float kOvershoot = 1.70158f;  // overshoots by 10 %
  const float remaining = 1 - t;
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::CubicInOut:
      return t < 0.5f ? 4 * t * t * t : 1 - 4 * remaining * remaining * remaining;
    case Ease::QuadIn:
      return t * t;
    case Ease::QuadOut:
      return 1 - remaining * remaining;
    case Ease::QuartOut:
      return 1 - remaining * remaining * remaining * remaining;
    case Ease::QuartInOut:
      return t < 0.5f ? 8 * t * t * t * t : 1 - 8 * remaining * remaining * remaining * remaining;
    case Ease::BackIn:
      return t * t * ((kOvershoot + 1) * t - kOvershoot);
    case Ease::BackOut:
      return 1 - remaining * remaining * ((kOvershoot + 1) * remaining - kOvershoot);
  }
  return t;
}

struct Tween::State {
  Ref<SceneObject> object;
  std::function<void()> readInitialValue;
  std::function<void(float)> update;  // receives the eased progress; exactly 1 at the end
  TweenSettings settings;
  float elapsed = 0;
  double createdAt = 0;  // game time at creation; `elapsed` stays 0 in that frame
  bool hasStarted = false, isOver = false;

  // A destroyed object ends the tween without `isOver` being set, so both must be tested.
  bool IsRunning() const { return !isOver && object; }

  void Advance(float seconds) {
    elapsed += seconds;
    constexpr float kToleranceSeconds = 1e-4f;  // tolerance for the sum of many frames
    // With 0.3 seconds and no delay, the end is reached at about 0.2999, so a rounding error can't
    // cost another frame.
    const float playedSeconds = elapsed - settings.delay + kToleranceSeconds;
    if (playedSeconds < 0) return;
    // The initial value is read before `onStart`, so changes made by that callback don't affect
    // it. Even if one long frame covers the whole motion, both calls come before the last update.
    if (!hasStarted) {
      hasStarted = true;
      Call(readInitialValue);
      Call(settings.onStart);
    }
    const bool isAtEnd = playedSeconds >= settings.seconds;
    if (isAtEnd) {
      Call(update, 1.0f);
    } else {
      // The tolerance is taken off again so that the motion starts at 0; just before the delay is
      // over, the difference would be negative. The divisor is positive here, since `seconds` is
      // greater than `playedSeconds`.
      Call(update,
           Eased(settings.ease, std::max(0.0f, playedSeconds - kToleranceSeconds) / settings.seconds));
    }
    // The update itself may have cancelled the tween, in which case `onEnd` must not follow.
    if (!isAtEnd || !IsRunning()) return;
    // Set first, so that the tween no longer counts as running within `onEnd`. Call() would
    // therefore skip this callback.
    isOver = true;
    if (settings.onEnd) CatchAndLog("tween", [&] { settings.onEnd(); });
  }

 private:
  /// Calls the function if the tween is still running. An earlier call may have cancelled it or destroyed its
  /// object.
  template <class F, class... Args>
  void Call(const F& function, Args... args) const {
    if (function && IsRunning()) CatchAndLog("tween", [&] { function(args...); });
  }
};

static PerWorld<std::vector<std::shared_ptr<Tween::State>>> s_tweens;

static Tween StartTween(SceneObject& object, std::function<void()> begin, std::function<void(float)> update,
                        TweenSettings settings) {
  const auto state = std::make_shared<Tween::State>();
  state->object = &object;
  state->readInitialValue = std::move(begin);
  state->update = std::move(update);
  state->settings = std::move(settings);
  state->createdAt = World::Current().GetClock().GameTime();
  // Such a tween never enters the list. Its state dies on return, so the handle is already
  // expired.
  if (state->settings.seconds <= 0 && state->settings.delay <= 0) {
    state->Advance(0);
  } else {
    s_tweens->push_back(state);
  }
  return Tween(state);
}

/// Changes a value from what `get` returns at the start to exactly `to`.
template <class T, class Get, class Set>
static Tween TweenFromCurrent(SceneObject& object, T to, Get get, Set set, TweenSettings settings) {
  // Shared, because one function writes the initial value and the other reads it later.
  const auto from = std::make_shared<T>();
  return StartTween(
      object, [=] { *from = get(); },
      [=](float fraction) { set(fraction == 1 ? to : *from + (to - *from) * fraction); },
      std::move(settings));
}

Tween TweenValue(SceneObject& object, float from, float to, std::function<void(float)> update,
                 TweenSettings settings) {
  // The getter returns the given number, so this tween doesn't depend on any current value.
  return TweenFromCurrent(object, to, [from] { return from; }, std::move(update), std::move(settings));
}
Tween TweenPosition(SceneObject& object, Vec2 to, TweenSettings settings) {
  // The captured reference is used only through State::Call, which first checks that the object
  // still exists.
  return TweenFromCurrent(
      object, to, [&object] { return object.LocalPosition(); },
      [&object](Vec2 value) { object.SetLocalPosition(value); }, std::move(settings));
}
Tween TweenScale(SceneObject& object, Vec2 to, TweenSettings settings) {
  return TweenFromCurrent(
      object, to, [&object] { return object.scale; }, [&object](Vec2 value) { object.scale = value; },
      std::move(settings));
}
Tween TweenRotation(SceneObject& object, float degrees, TweenSettings settings) {
  return TweenFromCurrent(
      object, degrees, [&object] { return object.rotation; },
      [&object](float value) { object.rotation = value; }, std::move(settings));
}
Tween TweenSlider(Slider& slider, float to, TweenSettings settings) {
  // The slider has its own reference besides the one to its object. If it is gone, updates do
  // nothing, but the tween runs on and still calls `onEnd`.
  const Ref<Slider> ref(&slider);
  return TweenFromCurrent(
      slider.Object(), to, [ref] { return ref ? ref->Value() : 0; },
      [ref](float value) {
        if (ref) ref->SetValue(value);
      },
      std::move(settings));
}

bool Tween::IsRunning() const {
  const auto state = m_state.lock();
  return state && state->IsRunning();
}
void Tween::Cancel() {
  // Only marks the state. RunTweens removes it later, so callbacks can cancel tweens while the
  // list is being walked.
  if (const auto state = m_state.lock()) state->isOver = true;
}
void CancelTweens(const SceneObject& object) {
  for (const auto& tween : *s_tweens)
    if (tween->object.Get() == &object) tween->isOver = true;
}

void RunTweens() {
  auto& tweens = *s_tweens;
  const Clock& clock = World::Current().GetClock();
  const std::size_t count = tweens.size();  // tweens that are created meanwhile wait for the next frame
  for (std::size_t i = 0; i < count; ++i) {
    // Callbacks may add tweens and so move the list's elements; hence the index and the copied
    // pointer.
    const std::shared_ptr<Tween::State> tween = tweens[i];
    // A tween created earlier in this frame gets 0 seconds, so without a delay it first shows its
    // initial value.
    if (tween->IsRunning()) tween->Advance(tween->createdAt == clock.GameTime() ? 0 : clock.DeltaTime());
  }
  std::erase_if(tweens, [](const auto& tween) { return !tween->IsRunning(); });
}

}  // namespace Engine
