#pragma once
#include "engine/component.h"

namespace Viza {

/// Runs at most one waiting routine on a host: starting a new one stops the one before.
class SafeRoutine {
 public:
  SafeRoutine() = default;
  explicit SafeRoutine(Component* host) : m_host(host) {}

  bool enabled() const { return m_host && m_host->IsActiveAndEnabled(); }
  /// On a missing or inactive host the routine is dropped, and the earlier one goes on.
  void Start(Routine routine) {
    if (enabled()) m_host->Start(std::move(routine), m_routine);
  }
  void Stop() { m_routine.Stop(); }
  bool IsRunning() const { return m_routine.IsRunning(); }

 private:
  Ref<Component> m_host;
  RoutineHandle m_routine;
};

}  // namespace Viza
