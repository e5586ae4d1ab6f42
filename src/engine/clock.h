#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>

#include "engine/using_engine.h"

namespace Engine {

/// The clocks of a world. They advance at the start of a frame or fixed step, not continuously.
class Clock {
 public:
  static constexpr std::int64_t kTicksPerSecond = 10'000'000;               // one tick is 100 nanoseconds
  static constexpr std::int64_t kUnixEpochTicks = 621'355'968'000'000'000;  // 1970 in ticks since year 1

  explicit Clock(std::optional<std::int64_t> virtualUtc);

  /// Duration of this frame in scaled seconds. During a fixed step, the duration of the step.
  float DeltaTime() const { return m_isInFixedStep ? fixedStep : m_deltaTime; }
  /// Scaled seconds since the world began.
  double GameTime() const { return static_cast<double>(m_gameMicroseconds) * 1e-6; }
  /// Unscaled seconds since the world began.
  double RealTime() const { return static_cast<double>(m_realMicroseconds) * 1e-6; }
  /// For timeouts: unscaled seconds since the world began, but each frame counts as 0.33 s at most. So a
  /// stall of the game doesn't use up the time that a player is willing to wait.
  double CappedRealTime() const { return static_cast<double>(m_cappedRealMicroseconds) * 1e-6; }
  std::int64_t RealMilliseconds() const { return m_realMicroseconds / 1000; }
  /// UTC now in 100-nanosecond ticks since year 1.
  std::int64_t UtcTicks() const { return m_utcTicks; }
  std::int32_t UnixSeconds() const {
    return static_cast<std::int32_t>((m_utcTicks - kUnixEpochTicks) / kTicksPerSecond);
  }
  /// Sets UTC. Unless the clock is virtual, the next frame sets it from the system's clock again.
  void SetUnixSeconds(std::int64_t seconds) { m_utcTicks = kUnixEpochTicks + seconds * kTicksPerSecond; }
  /// Corrects UTC to match the server's clock, which showed `unixSeconds` at most `maxAgeSeconds` seconds
  /// ago. Changes UTC only as far as necessary. Call it through World::Post().
  void SyncUtc(std::int64_t unixSeconds, float maxAgeSeconds);
  /// How far local time is ahead of UTC, in minutes.
  int UtcOffsetMinutes() const;

  /// The clock that all members of a room share. 0 until it is known.
  std::int32_t RoomMilliseconds() const {
    return static_cast<std::int32_t>(std::min<std::int64_t>(m_roomMilliseconds, INT32_MAX));
  }
  void SetRoomMilliseconds(std::int32_t milliseconds) { m_roomMilliseconds = milliseconds; }
  /// Adjusts the room's time gradually to `milliseconds`, the current time of the room's own clock. Adopts
  /// the value at once if `isFirst`, or if the room is far ahead. Call it through World::Post().
  void SyncRoomTime(std::int32_t milliseconds, bool isFirst);

  float fixedStep = 0.02f;
  float timeScale = 1.0f;
  int targetFrameRate = 60;

 private:
  friend class World;
  /// Advances the clocks by one frame. Returns the number of fixed steps to run.
  int Advance(float seconds);
  void BeginFixedStep();
  void EndFixedStep() { m_isInFixedStep = false; }

  const bool m_isVirtual;
  bool m_isInFixedStep = false;
  int m_pendingSteps = 0;  // fixed steps that haven't run yet in this frame
  float m_deltaTime = 0;
  // In microseconds, so that equal steps add up exactly.
  std::int64_t m_gameMicroseconds = 0, m_realMicroseconds = 0, m_cappedRealMicroseconds = 0,
               m_stepAccumulator = 0;
  std::int64_t m_utcTicks = 0, m_utcCorrection = 0;  // m_utcCorrection: correction of the system's clock
  std::int64_t m_roomMilliseconds = 0;               // 64 bits, because it can grow for months in the lobby
};

}  // namespace Engine
