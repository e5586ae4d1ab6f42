#include "engine/draw/frame_pacing.h"

#include <algorithm>

namespace Engine {

void FramePacing::AdaptToDisplay(int refreshRate, int targetFrameRate, bool hasVsync) {
  m_refreshRate = refreshRate > 0 ? refreshRate : targetFrameRate;
  m_refreshesPerFrame = std::max(1, (m_refreshRate + 1) / targetFrameRate);  // 119 Hz counts as 120
  m_hasVsync = hasVsync;
}

double FramePacing::ScheduleFrame(double now) {
  // With vsync, presenting a frame blocks, and that alone sets the pace. So frames may begin a little early
  // here. This is needed if the display is faster than its rounded rate. It is also needed after a late
  // frame, to fill the driver's queue again.
  const double rate = m_refreshRate + (m_hasVsync ? 0.5 : 0.0), duration = m_refreshesPerFrame / rate;
  m_nextFrameAt = std::max(m_nextFrameAt, m_hasVsync ? now - duration : now);
  m_frameBeganAt = std::max(m_nextFrameAt, now);
  m_nextFrameAt += duration;
  m_presentCount = 0;
  return m_frameBeganAt - now;
}

bool FramePacing::NeedsRepeat(double now) const {
  if (!m_hasVsync || m_presentCount >= m_refreshesPerFrame) return false;
  // A frame that took long to draw has used up refreshes already.
  const double period = 1.0 / m_refreshRate, end = m_frameBeganAt + m_refreshesPerFrame * period;
  return now + period / 2 < end;
}

}  // namespace Engine
