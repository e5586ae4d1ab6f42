#pragma once
#include <optional>
#include <utility>

#include "engine/clock.h"
#include "engine/ui/input.h"
#include "engine/world.h"

namespace Viza {

/// What a panel tells about. Any touch closes the panel, so a second one on the same thing does not open it
/// again.
template <class Subject>
class ToldUntilTouch {
 public:
  /// Once for each touch: whoever opens the panel for it may be called before the panel's own frame.
  bool IsTouched() {
    const double now = World::Current().GetClock().RealTime();
    if (!CurrentInput().TouchBegan() || std::exchange(m_touchedAt, now) == now) return false;
    m_closed.reset();
    return true;
  }
  /// False when the touch has just closed the same.
  bool Open(const Subject& subject) {
    if (m_closed == subject) return false;
    m_told = subject;
    return true;
  }
  /// Whether there was anything to close.
  bool Close() {
    if (!m_told) return false;
    m_closed = std::exchange(m_told, std::nullopt);
    return true;
  }

 private:
  std::optional<Subject> m_told, m_closed;
  double m_touchedAt = -1;  // real time
};

}  // namespace Viza
