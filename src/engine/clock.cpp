#include "engine/clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <utility>

namespace Engine {

/// In microseconds. CappedRealTime() counts no more than this of a long frame. Fixed steps don't catch up on
/// the rest either.
static constexpr std::int64_t kMaxCountedMicroseconds = 330'000;

/// In seconds. Limits DeltaTime() after a long pause, for example if the machine was asleep.
static constexpr float kMaxFrameSeconds = 60;

static std::int64_t SystemUtcTicks() {
  using namespace std::chrono;
  const auto unixMicroseconds = duration_cast<microseconds>(system_clock::now().time_since_epoch()).count();
  return Clock::kUnixEpochTicks + unixMicroseconds * 10;
}

Clock::Clock(std::optional<std::int64_t> virtualUtc)
    : m_isVirtual(virtualUtc.has_value()),
      m_utcTicks(virtualUtc ? kUnixEpochTicks + *virtualUtc * kTicksPerSecond : SystemUtcTicks()) {}

int Clock::Advance(float seconds) {
  const auto real = std::llround(seconds * 1e6);
  const auto scaled = std::llround(seconds * timeScale * 1e6);
  m_deltaTime = std::min(seconds, kMaxFrameSeconds) * timeScale;
  m_realMicroseconds += real;
  m_cappedRealMicroseconds += std::min<std::int64_t>(real, kMaxCountedMicroseconds);
  m_gameMicroseconds += scaled;
  m_utcTicks = m_isVirtual ? m_utcTicks + real * 10 : SystemUtcTicks() + m_utcCorrection;

  const auto step = std::llround(fixedStep * 1e6);
  m_stepAccumulator += scaled;
  if (m_stepAccumulator > kMaxCountedMicroseconds + step) {
    const auto dropped = (m_stepAccumulator - kMaxCountedMicroseconds) / step * step;
    m_stepAccumulator -= dropped;
    if (m_roomMilliseconds != 0)
      m_roomMilliseconds += dropped / 1000;  // the room's time went on during the pause
  }
  const auto steps = m_stepAccumulator / step;
  m_stepAccumulator -= steps * step;
  return m_pendingSteps = static_cast<int>(steps);
}

void Clock::SyncUtc(std::int64_t unixSeconds, float maxAgeSeconds) {
  const std::int64_t earliest = kUnixEpochTicks + unixSeconds * kTicksPerSecond;
  const std::int64_t latest = earliest + kTicksPerSecond + std::llround(maxAgeSeconds * kTicksPerSecond);
  const std::int64_t now = std::clamp(m_utcTicks, earliest, latest);
  m_utcCorrection += now - std::exchange(m_utcTicks, now);
}

void Clock::SyncRoomTime(std::int32_t milliseconds, bool isFirst) {
  constexpr int kToleranceMilliseconds = 10, kJumpThresholdMilliseconds = 250;
  // Milliseconds that have passed, but that no fixed step has added to `m_roomMilliseconds` yet.
  const std::int64_t unappliedMilliseconds =
      std::lround(fixedStep * 1000) * m_pendingSteps + m_stepAccumulator / 1000;
  const std::int64_t difference = milliseconds - unappliedMilliseconds - m_roomMilliseconds;
  if (isFirst) {
    m_roomMilliseconds = std::max<std::int64_t>(milliseconds - unappliedMilliseconds, 1);
  } else if (m_pendingSteps > 0 && std::abs(difference) > kToleranceMilliseconds) {
    m_roomMilliseconds += difference > kJumpThresholdMilliseconds ? difference : difference > 0 ? 1 : -1;
  }
}

void Clock::BeginFixedStep() {
  m_isInFixedStep = true;
  --m_pendingSteps;
  if (m_roomMilliseconds != 0) m_roomMilliseconds += std::lround(fixedStep * 1000);
}

int Clock::UtcOffsetMinutes() const {
  const std::time_t now = UnixSeconds();
  std::tm local{};
  localtime_r(&now, &local);
  return static_cast<int>(local.tm_gmtoff / 60);
}

}  // namespace Engine
