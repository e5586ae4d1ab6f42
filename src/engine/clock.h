#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>

#include "engine/in_game.h"

namespace Engine {

/// All time of a world. Every value stands still within one phase of a frame.
class Clock {
 public:
  static constexpr std::int64_t kTicksPerSecond = 10'000'000;          // of 100 nanoseconds
  static constexpr std::int64_t kUnixStart = 621'355'968'000'000'000;  // 1970 in ticks since year 1

  explicit Clock(std::optional<std::int64_t> virtualUtc);

  /// Scaled seconds of this frame; inside a fixed step the step's length.
  float FrameTime() const { return m_inStep ? fixedStep : m_frameTime; }
  bool InStep() const { return m_inStep; }
  /// Scaled seconds since the world began.
  double GameTime() const { return static_cast<double>(m_gameTime) * 1e-6; }
  /// Seconds since the world began, whatever the scale.
  double RealTime() const { return static_cast<double>(m_realTime) * 1e-6; }
  /// Seconds that the world has lived through. Of a frame that took long, as the first one after a pause,
  /// only a moment counts: whoever waits with patience for somebody has waited no longer.
  double LivedTime() const { return static_cast<double>(m_livedTime) * 1e-6; }
  std::int64_t SystemMilliseconds() const { return m_realTime / 1000; }
  /// UTC now in 100-nanosecond ticks since year 1.
  std::int64_t UtcTicks() const { return m_utcTicks; }
  std::int32_t UnixSeconds() const {
    return static_cast<std::int32_t>((m_utcTicks - kUnixStart) / kTicksPerSecond);
  }
  /// For a world without frames, which lives from one request to the next.
  void SetUnixSeconds(std::int64_t seconds) { m_utcTicks = kUnixStart + seconds * kTicksPerSecond; }
  /// Between frames: a clock that all follow showed this second, at most so many seconds ago. Ours changes
  /// only if it can't agree.
  void FollowUtc(std::int64_t unixSeconds, float age);
  /// How far local time is ahead of UTC, in minutes.
  int LocalOffsetMinutes() const;

  /// Milliseconds that all members of a room share: 0 while unknown, and never 0 or backwards afterwards.
  std::int32_t RoomMilliseconds() const {
    return static_cast<std::int32_t>(std::min<std::int64_t>(m_roomTime, INT32_MAX));
  }
  void SetRoomMilliseconds(std::int32_t milliseconds) { m_roomTime = milliseconds; }
  /// Between frames: what the room's own clock shows now. The first time it is taken over; later a small
  /// difference is made good bit by bit, and only a large lead of the room at once.
  void FollowRoom(std::int32_t milliseconds, bool isFirst);

  float fixedStep = 0.02f;
  float timeScale = 1.0f;
  int targetFrameRate = 60;

 private:
  friend class World;
  /// Lets the time of a frame pass and tells how many fixed steps are owed.
  int Advance(float seconds);
  void EnterStep();
  void LeaveStep() { m_inStep = false; }

  const bool m_virtual;
  bool m_inStep = false;
  int m_steps = 0;  // that this frame owes
  float m_frameTime = 0;
  // In microseconds, so that equal steps add up exactly
  std::int64_t m_gameTime = 0, m_realTime = 0, m_livedTime = 0, m_owed = 0;
  std::int64_t m_utcTicks = 0, m_utcAhead = 0;  // of the system's clock
  std::int64_t m_roomTime = 0;                  // in the lobby it may grow for months
};

}  // namespace Engine
