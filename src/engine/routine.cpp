#include "engine/routine.h"

#include "engine/clock.h"
#include "engine/component.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/world.h"

namespace Engine {

// ---- Handles

RoutineHandle::RoutineHandle(RoutineState* state) : m_state(state) {
  if (m_state) ++m_state->referenceCount;
}
RoutineHandle::RoutineHandle(const RoutineHandle& other) : RoutineHandle(other.m_state) {}
RoutineHandle::~RoutineHandle() {
  if (m_state && --m_state->referenceCount == 0) delete m_state;
}
void RoutineHandle::Stop() const {
  if (!m_state) return;
  const RoutineHandle keepAlive(*this);
  keepAlive.m_state->Stop();
}
bool RoutineHandle::IsRunning() const { return m_state && !m_state->ended && !m_state->stopped; }

// ---- Running and ending

double RoutineState::GameTime() { return World::Current().GetClock().GameTime(); }
bool RoutineState::MustEnd() const {
  return stopped || !component || (component->m_flags & Component::kDying);
}

void RoutineState::Suspend(std::coroutine_handle<> at, WaitPhase phase, bool (*test)(void*),
                           void* waitObject) {
  suspendedCoroutine = at;
  isWaitRunning = test;
  wait = waitObject;
  if (!MustEnd())
    World::Current().GetStage().m_waitingRoutines[static_cast<std::size_t>(phase)].emplace_back(this);
}

void RoutineState::Resume() {
  const RoutineHandle keepAlive(this);
  running = true;
  suspendedCoroutine.resume();
  running = false;
  if (MustEnd() || body.Get().done()) Finish();
}

void RoutineState::Stop() {
  if (ended) return;
  stopped = true;
  if (!running) Finish();  // a running routine is finished later, by Resume() or Stage::RunRoutines()
}

void RoutineState::Finish() {
  if (ended) return;
  const RoutineHandle keepAlive(this);
  ended = true;
  if (const auto error = body.Get().promise().error) {
    failed = true;
    CatchAndLog("routine", [&] { std::rethrow_exception(error); });
  }
  (previous ? previous->next : component->m_firstRoutine) = next;
  (next ? next->previous : component->m_lastRoutine) = previous;
  previous = next = nullptr;
  {
    const Routine gone = std::move(body);  // destroys the routine's local objects
  }
  component = nullptr;
  for (const RoutineHandle& waiter : std::exchange(waiters, {})) {
    if (waiter.State()->ended) continue;
    if (failed || stopped) {
      waiter.Stop();
    } else if (!waiter.State()->MustEnd()) {
      waiter.State()->Resume();
    }
  }
  --referenceCount;  // the host's reference
}

bool Routine::promise_type::HandleAwaiter::await_suspend(Coroutine self) const {
  RoutineState& state = *self.promise().state;
  state.suspendedCoroutine = self;
  if (state.MustEnd()) return true;
  const RoutineState* awaited = other.State();
  if (!awaited) return false;
  if (!awaited->ended) {
    other.State()->waiters.emplace_back(&state);
    return true;
  }
  if (!awaited->failed && !awaited->stopped) return false;
  state.stopped = true;
  return true;
}

// ---- Functions of Component and Stage

RoutineHandle Component::StartRoutine(Routine routine) {
  RoutineHandle slot;
  return StartRoutine(std::move(routine), slot);
}

RoutineHandle Component::StartRoutine(Routine routine, RoutineHandle& slot) {
  if (!IsActiveAndEnabled()) return {};
  slot.Stop();
  auto* state = new RoutineState(std::move(routine), this);
  const RoutineHandle handle(state);
  slot = handle;
  ++state->referenceCount;  // the host's reference
  state->previous = m_lastRoutine;
  (m_lastRoutine ? m_lastRoutine->next : m_firstRoutine) = state;
  m_lastRoutine = state;
  state->suspendedCoroutine = state->body.Get();
  state->body.Get().promise().state = state;
  state->Resume();
  return handle;
}

/// Stops all routines of the component. Those that are running now are only marked as stopped, and end later.
void Component::StopRoutines() {
  for (RoutineState* state = m_firstRoutine; state;) {
    if (state->running) {
      state->stopped = true;
      state = state->next;
      continue;
    }
    RoutineHandle(state).Stop();
    state = m_firstRoutine;  // destructors may have changed the list
    while (state && state->running && state->stopped) state = state->next;
  }
}

void Stage::RunRoutines(WaitPhase phase) {
  for (RoutineHandle& handle : std::exchange(m_waitingRoutines[static_cast<std::size_t>(phase)], {})) {
    RoutineState& state = *handle.State();
    if (state.ended || state.MustEnd()) continue;  // the routines of a dying host are destroyed with it
    bool isStillWaiting = false;
    if (state.isWaitRunning) {
      state.running = true;  // `isWaitRunning` may stop this routine
      try {
        isStillWaiting = state.isWaitRunning(state.wait);
      } catch (...) {
        LogException("waiting routine");
        state.stopped = state.failed = true;
      }
      state.running = false;
      if (state.stopped) {
        state.Finish();
        continue;
      }
    }
    if (isStillWaiting) {
      m_waitingRoutines[static_cast<std::size_t>(phase)].push_back(std::move(handle));
    } else {
      state.Resume();
    }
  }
}

}  // namespace Engine
