#include "engine/routine.h"

#include "engine/clock.h"
#include "engine/component.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/world.h"

namespace Engine {

// ---- Handles

RoutineHandle::RoutineHandle(RoutineState* state) : m_state(state) {
  if (m_state) ++m_state->references;
}
RoutineHandle::RoutineHandle(const RoutineHandle& other) : RoutineHandle(other.m_state) {}
RoutineHandle::~RoutineHandle() {
  if (m_state && --m_state->references == 0) delete m_state;
}
void RoutineHandle::Stop() const {
  if (!m_state) return;
  const RoutineHandle keep(*this);
  keep.m_state->Stop();
}
bool RoutineHandle::IsRunning() const { return m_state && !m_state->ended && !m_state->stopped; }

// ---- Running and ending

double RoutineState::GameTime() { return World::Current().GetClock().GameTime(); }
bool RoutineState::MustEnd() const { return stopped || !host || (host->m_flags & Component::kDying); }

void RoutineState::Suspend(std::coroutine_handle<> at, WaitPhase phase, bool (*test)(void*), void* with) {
  leaf = at;
  stillGoing = test;
  wait = with;
  if (!MustEnd()) World::Current().GetStage().m_waiting[static_cast<std::size_t>(phase)].emplace_back(this);
}

void RoutineState::Run() {
  const RoutineHandle keep(this);
  running = true;
  leaf.resume();
  running = false;
  if (MustEnd() || body.Get().done()) Finish();
}

void RoutineState::Stop() {
  if (ended) return;
  stopped = true;
  if (!running) Finish();  // a running routine is finished later, by Run() or Stage::RunRoutines()
}

void RoutineState::Finish() {
  if (ended) return;
  const RoutineHandle keep(this);
  ended = true;
  if (const auto error = body.Get().promise().error) {
    failed = true;
    Guard("routine", [&] { std::rethrow_exception(error); });
  }
  (previous ? previous->next : host->m_firstRoutine) = next;
  (next ? next->previous : host->m_lastRoutine) = previous;
  previous = next = nullptr;
  { const Routine gone = std::move(body); }  // destroys the routine's local objects
  host = nullptr;
  for (const RoutineHandle& waiter : std::exchange(waiters, {})) {
    if (waiter.State()->ended) continue;
    if (failed || stopped) {
      waiter.Stop();
    } else if (!waiter.State()->MustEnd()) {
      waiter.State()->Run();
    }
  }
  --references;  // the host's reference
}

bool Routine::promise_type::Other::await_suspend(Coroutine self) const {
  RoutineState& state = *self.promise().state;
  state.leaf = self;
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

RoutineHandle Component::Start(Routine routine) {
  RoutineHandle slot;
  return Start(std::move(routine), slot);
}

RoutineHandle Component::Start(Routine routine, RoutineHandle& slot) {
  if (!IsActiveAndEnabled()) return {};
  slot.Stop();
  auto* state = new RoutineState(std::move(routine), this);
  const RoutineHandle handle(state);
  slot = handle;
  ++state->references;  // the host's reference
  state->previous = m_lastRoutine;
  (m_lastRoutine ? m_lastRoutine->next : m_firstRoutine) = state;
  m_lastRoutine = state;
  state->leaf = state->body.Get();
  state->body.Get().promise().state = state;
  state->Run();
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
  for (RoutineHandle& handle : std::exchange(m_waiting[static_cast<std::size_t>(phase)], {})) {
    RoutineState& state = *handle.State();
    if (state.ended || state.MustEnd()) continue;  // the routines of a dying host are destroyed with it
    bool going = false;
    if (state.stillGoing) {
      state.running = true;  // `stillGoing` may stop this routine
      try {
        going = state.stillGoing(state.wait);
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
    if (going) {
      m_waiting[static_cast<std::size_t>(phase)].push_back(std::move(handle));
    } else {
      state.Run();
    }
  }
}

}  // namespace Engine
