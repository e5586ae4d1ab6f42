#pragma once
#include <concepts>
#include <coroutine>
#include <exception>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/using_engine.h"

namespace Engine {

class Component;
struct RoutineState;

/// The phase of a frame in which a waiting routine is checked, and continues if its wait is over.
enum class WaitPhase { FixedStep, Frame, EndOfFrame };

/// The types that a routine may have as arguments. Pointers, string views and const references aren't
/// allowed, because their targets could be destroyed before the routine ends.
template <class T>
concept RoutineArgument =
    !std::is_const_v<T> && !std::is_pointer_v<T> && !std::is_same_v<T, std::string_view>;

/// Refers to a started routine. It can still be used after the routine has ended.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(RoutineState* state);
  RoutineHandle(const RoutineHandle& other);
  RoutineHandle(RoutineHandle&& other) noexcept : m_state(std::exchange(other.m_state, nullptr)) {}
  RoutineHandle& operator=(RoutineHandle other) noexcept {
    std::swap(m_state, other.m_state);
    return *this;
  }
  ~RoutineHandle();
  void Stop() const;
  bool IsRunning() const;
  RoutineState* State() const { return m_state; }

 private:
  RoutineState* m_state = nullptr;
};

// Routines can wait for these types with co_await. An awaited Routine runs as a part of the routine that
// awaits it. Awaiting a RoutineHandle waits until its routine ends. Any other object needs `bool
// IsRunning()`, which is called once per frame. If other code changes the object, pass it as a shared_ptr.
struct NextFrame {};
struct EndOfFrame {};     // continues after the frame is drawn
struct NextFixedStep {};  // continues at the end of a fixed step
struct Seconds {          // game time; Seconds{0} waits as long as NextFrame
  float length;
};
template <class F>
struct Until {  // Until{[=] { return condition; }}
  F test;
};
template <class F>
Until(F) -> Until<F>;

/// The return type of functions that can wait with co_await. Such a function runs when a component starts it
/// or another routine awaits it. It must not be a lambda with captures, because these could be destroyed
/// before it ends.
class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Coroutine = std::coroutine_handle<promise_type>;

  explicit Routine(Coroutine coroutine) : m_coroutine(coroutine) {}
  Routine(Routine&& other) noexcept : m_coroutine(std::exchange(other.m_coroutine, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(m_coroutine, other.m_coroutine);
    return *this;
  }
  ~Routine() {
    if (m_coroutine) m_coroutine.destroy();
  }
  Coroutine Get() const { return m_coroutine; }

 private:
  Coroutine m_coroutine;
};

/// A started routine: its coroutine, its host and what it waits for.
struct RoutineState {
  RoutineState(Routine routine, Component* owner) : body(std::move(routine)), component(owner) {}

  Routine body;
  Component* component;
  std::coroutine_handle<> suspendedCoroutine;  // the innermost suspended coroutine
  bool (*isWaitRunning)(void*) = nullptr;      // whether the wait continues
  void* wait = nullptr;
  RoutineState *previous = nullptr, *next = nullptr;  // neighbours in the list of the host's routines
  std::vector<RoutineHandle> waiters;                 // routines that wait for this one
  int referenceCount = 0;
  bool running = false, stopped = false, failed = false, ended = false;

  bool MustEnd() const;  // stopped or ended, or its host is being destroyed
  void Suspend(std::coroutine_handle<> at, WaitPhase phase, bool (*test)(void*), void* waitObject);
  void Resume();
  void Finish();
  void Stop();
  static double GameTime();
};

struct Routine::promise_type {
  promise_type() = default;
  /// Checks the routine's arguments, which the compiler passes. The first may be *this.
  template <class First, class... Rest>
  explicit promise_type(First&, Rest&...) {
    static_assert(std::is_class_v<First> || RoutineArgument<First>,
                  "a routine takes its arguments by value or as Ref");
    static_assert((RoutineArgument<Rest> && ...), "a routine takes its arguments by value or as Ref");
  }

  RoutineState* state = nullptr;
  std::coroutine_handle<> parent;
  std::exception_ptr error;

  struct FinalAwaiter {
    bool await_ready() const noexcept { return false; }
    std::coroutine_handle<> await_suspend(Coroutine self) const noexcept {
      promise_type& promise = self.promise();
      if (promise.parent && !promise.state->MustEnd()) return promise.parent;
      return std::noop_coroutine();
    }
    void await_resume() const noexcept {}
  };
  struct ChildAwaiter {
    Routine child;
    bool await_ready() const noexcept { return false; }
    std::coroutine_handle<> await_suspend(Coroutine self) const noexcept {
      promise_type& promise = child.m_coroutine.promise();
      promise.state = self.promise().state;
      promise.parent = self;
      if (promise.state->MustEnd()) return std::noop_coroutine();
      return child.m_coroutine;
    }
    void await_resume() const {
      if (const auto& error = child.m_coroutine.promise().error) std::rethrow_exception(error);
    }
  };
  struct PhaseAwaiter {
    WaitPhase phase;
    bool await_ready() const noexcept { return false; }
    void await_suspend(Coroutine self) const { self.promise().state->Suspend(self, phase, nullptr, nullptr); }
    void await_resume() const noexcept {}
  };
  template <class W>
  struct WaitAwaiter {
    W wait;
    bool await_ready() const noexcept { return false; }
    void await_suspend(Coroutine self) {
      const auto test = [](void* at) { return static_cast<W*>(at)->IsRunning(); };
      self.promise().state->Suspend(self, WaitPhase::Frame, test, &wait);
    }
    void await_resume() const noexcept {}
  };
  struct HandleAwaiter {
    RoutineHandle other;
    bool await_ready() const noexcept { return false; }
    bool await_suspend(Coroutine self) const;
    void await_resume() const noexcept {}
  };
  template <class W>
  struct SharedWait {
    std::shared_ptr<W> wait;
    bool IsRunning() const { return wait && wait->IsRunning(); }
  };
  struct TimeWait {
    double end;
    bool IsRunning() const { return RoutineState::GameTime() < end; }
  };
  template <class F>
  struct ConditionWait {
    F test;
    bool IsRunning() { return !test(); }
  };

  Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
  std::suspend_always initial_suspend() const noexcept { return {}; }
  FinalAwaiter final_suspend() const noexcept { return {}; }
  void return_void() const noexcept {}
  void unhandled_exception() noexcept { error = std::current_exception(); }

  ChildAwaiter await_transform(Routine child) { return {std::move(child)}; }
  HandleAwaiter await_transform(RoutineHandle other) { return {std::move(other)}; }
  PhaseAwaiter await_transform(NextFrame) { return {WaitPhase::Frame}; }
  PhaseAwaiter await_transform(EndOfFrame) { return {WaitPhase::EndOfFrame}; }
  PhaseAwaiter await_transform(NextFixedStep) { return {WaitPhase::FixedStep}; }
  WaitAwaiter<TimeWait> await_transform(Seconds seconds) {
    return {{RoutineState::GameTime() + seconds.length}};
  }
  template <class F>
  WaitAwaiter<ConditionWait<F>> await_transform(Until<F> until) {
    return {{std::move(until.test)}};
  }
  template <class W>
  requires requires(W w) {
    { w.IsRunning() } -> std::same_as<bool>;
  }
  WaitAwaiter<W> await_transform(W wait) {
    return {std::move(wait)};
  }
  template <class W>
  WaitAwaiter<SharedWait<W>> await_transform(std::shared_ptr<W> wait) {
    return {{std::move(wait)}};
  }
};

}  // namespace Engine
