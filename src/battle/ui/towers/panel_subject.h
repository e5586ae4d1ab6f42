#pragma once
#include <optional>
#include <utility>

#include "engine/clock.h"
#include "engine/ui/input.h"
#include "engine/world.h"

namespace Viza {

/// Remembers the subject that a panel shows. Any touch closes the panel. If the touch is on that subject, it
/// must not open the panel again.
template <class Subject>
class PanelSubject {
 public:
  /// Returns true once per touch. Call this in the panel's `OnFrame`, and also before `TryOpen`, because the
  /// panel may be opened before its `OnFrame` runs.
  bool ConsumeTouch() {
    const double now = World::Current().GetClock().RealTime();
    if (!CurrentInput().HasTouchBegan() || std::exchange(m_touchedAt, now) == now) return false;
    m_closed.reset();
    return true;
  }
  /// Sets the subject. Returns false if the current touch has just closed the panel for the same subject.
  bool TryOpen(const Subject& subject) {
    if (m_closed == subject) return false;
    m_shown = subject;
    return true;
  }
  /// Returns whether the panel was open.
  bool Close() {
    if (!m_shown) return false;
    m_closed = std::exchange(m_shown, std::nullopt);
    return true;
  }

 private:
  std::optional<Subject> m_shown, m_closed;
  double m_touchedAt = -1;
};

}  // namespace Viza
