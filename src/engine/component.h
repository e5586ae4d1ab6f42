#pragma once
#include <cstdint>
#include <functional>

#include "engine/ref.h"
#include "engine/routine.h"

namespace Engine {

class SceneObject;
struct ComponentType;

/// A part of a scene object's behaviour. Override the hooks you need. If the base class overrides a hook too,
/// call its version as well. In each frame and fixed step, components are called in the order of their
/// creation.
class Component : public Referable {
 public:
  virtual void OnCreated() {}    // once, when it is added or its object is first activated
  virtual void OnEnabled() {}    // each time it becomes active and enabled
  virtual void OnStarted() {}    // once, before its first OnFixedStep or OnFrame
  virtual void OnFixedStep() {}  // every 0.02 s of game time
  virtual void OnFrame() {}
  virtual void OnAnimate() {}    // after all OnFrame calls, for animations
  virtual void OnLateFrame() {}  // after the layout has been calculated
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}

  // Events of the application, sent to every active and enabled component.
  virtual void OnPauseChanged(bool) {}
  virtual void OnFocusChanged(bool) {}
  virtual void OnQuit() {}

  ~Component() override;
  SceneObject& Object() const { return *m_object; }
  bool IsEnabled() const { return m_flags & kEnabled; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;

  /// Starts a routine, which runs now until it first waits. Does nothing if the component is inactive or
  /// disabled.
  RoutineHandle StartRoutine(Routine routine);
  /// Like StartRoutine(routine), but first stops the routine in `slot`, and stores the new one there before
  /// it runs. So the new routine can already use `slot` to replace itself.
  RoutineHandle StartRoutine(Routine routine, RoutineHandle& slot);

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
    kActiveAndEnabled = 4,  // enabled and active
    kStarted = 8,
    kDying = 16,
    kStartQueued = 32,  // in the queue for OnStarted
    kDestroyed = 64,
  };
  void EnsureCreated();
  void UpdateEnabledState();
  void StopRoutines();

  SceneObject* m_object = nullptr;
  const ComponentType* m_type = nullptr;  // null if it was added with Add<T>()
  RoutineState *m_firstRoutine = nullptr, *m_lastRoutine = nullptr;
  std::uint8_t m_flags = kEnabled, m_hooks = 0;
};

/// Destroys the target at the end of the frame. Until then it remains readable. Null is allowed.
void Destroy(SceneObject* object);
void Destroy(Component* component);

/// CallAfter() calls a function after some seconds of game time, CallAfterFrame() after this frame was drawn.
/// The call is dropped if its owner is destroyed first.
void CallAfter(const Referable* owner, float seconds, std::function<void()> call);
void CallAfterFrame(const Referable* owner, std::function<void()> call);

/// The hooks for frames and fixed steps. A hook that a class doesn't override costs nothing.
enum class Hook : std::uint8_t { FixedStep, Frame, Animate, LateFrame };
inline constexpr std::size_t kHookCount = 4;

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

}  // namespace Engine
