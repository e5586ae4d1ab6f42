#include "engine/draw/frame_pacing.h"

#include <algorithm>

namespace Engine {

void FramePacing::Adapt(int refreshRate, int targetFrameRate, bool hasVsync) {
  m_refreshRate = refreshRate > 0 ? refreshRate : targetFrameRate;
  m_refreshes = std::max(1, (m_refreshRate + 1) / targetFrameRate);  // 119 Hz counts as 120
  m_hasVsync = hasVsync;
}

double FramePacing::Begin(double now) {
  // With vsync, presenting a frame blocks, and that alone sets the pace. So frames may begin a little early
  // here. This is needed if the display is faster than its rounded rate. It is also needed after a late
  // frame, to fill the driver's queue again.
  const double rate = m_refreshRate + (m_hasVsync ? 0.5 : 0.0), duration = m_refreshes / rate;
  m_next = std::max(m_next, m_hasVsync ? now - duration : now);
  m_begin = std::max(m_next, now);
  m_next += duration;
  m_presented = 0;
  return m_begin - now;
}

bool FramePacing::ShouldPresentAgain(double now) {
  if (!m_hasVsync || ++m_presented >= m_refreshes) return false;
  // A frame that took long to draw has used up refreshes already.
  const double period = 1.0 / m_refreshRate, end = m_begin + m_refreshes * period;
  return now + period / 2 < end;
}

}  // namespace Engine
