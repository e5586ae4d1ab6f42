#pragma once
#include <cstdint>
#include <functional>

#include "engine/ref.h"
#include "engine/routine.h"

namespace Engine {

class SceneObject;
struct ComponentType;

/// One ability of a scene object. Override the calls you need; a derived override calls its base first.
class Component : public Referable {
 public:
  virtual void OnCreated() {}    // once, inside the call that adds it, or at the first activation
  virtual void OnEnabled() {}    // at each activation
  virtual void OnStarted() {}    // once, before the first frame or fixed step
  virtual void OnFixedStep() {}  // each 0.02 s
  virtual void OnFrame() {}
  virtual void OnAnimate() {}    // after all OnFrame: motion on the way to the screen
  virtual void OnLateFrame() {}  // after layout
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}

  // The application's own news, for every enabled component.
  virtual void OnPaused(bool) {}
  virtual void OnFocus(bool) {}
  virtual void OnQuit() {}

  ~Component() override;
  SceneObject& Object() const { return *m_object; }
  bool Enabled() const { return m_flags & kEnabled; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;

  /// Runs the routine's first part now. On a missing, inactive or disabled host nothing starts.
  RoutineHandle Start(Routine routine);
  /// Stops what the slot holds first. The slot is filled before the routine's first part runs, so that it may
  /// replace itself.
  RoutineHandle Start(Routine routine, RoutineHandle& slot);

 private:
  friend class SceneObject;
  friend class Stage;
  friend struct RoutineState;
  friend struct TreeCopier;
  friend void Destroy(SceneObject*);
  friend void Destroy(Component*);
  enum : std::uint8_t {
    kEnabled = 1,
    kCreated = 2,
    kOn = 4,  // enabled and active: OnEnabled has run
    kStarted = 8,
    kDying = 16,
    kQueued = 32,  // waits for OnStarted
    kDestroyed = 64,
  };
  void Create();
  void Refresh();
  void StopRoutines();

  SceneObject* m_object = nullptr;
  const ComponentType* m_type = nullptr;  // known when a template made it
  RoutineState *m_firstRoutine = nullptr, *m_lastRoutine = nullptr;
  std::uint8_t m_flags = kEnabled, m_hooks = 0;
  int m_place = 0;
};

/// Takes effect at the end of the frame; until then the target stays readable. Absent is harmless.
void Destroy(SceneObject* object);
void Destroy(Component* component);

/// A call after some game time, or after this frame's drawing; dropped when its owner is destroyed.
void CallAfter(const Referable* owner, float seconds, std::function<void()> call);
void CallAfterFrame(const Referable* owner, std::function<void()> call);

/// The per-frame calls that a class can override. Those it leaves alone cost nothing.
enum class Hook : std::uint8_t { FixedStep, Frame, Animate, LateFrame };
inline constexpr std::size_t kHooks = 4;

template <class T>
constexpr std::uint8_t HooksOf() {
  const auto overridden = []<class M>(M) { return !std::is_same_v<M, void (Component::*)()>; };
  std::uint8_t hooks = 0;
  if (overridden(&T::OnFixedStep)) hooks |= 1 << static_cast<int>(Hook::FixedStep);
  if (overridden(&T::OnFrame)) hooks |= 1 << static_cast<int>(Hook::Frame);
  if (overridden(&T::OnAnimate)) hooks |= 1 << static_cast<int>(Hook::Animate);
  if (overridden(&T::OnLateFrame)) hooks |= 1 << static_cast<int>(Hook::LateFrame);
  return hooks;
}

/// A class with `static constexpr int kPlace` gets its frame calls before (negative) or after the others.
template <class T>
constexpr int PlaceOf() {
  if constexpr (requires { T::kPlace; }) {
    return T::kPlace;
  } else {
    return 0;
  }
}

}  // namespace Engine
