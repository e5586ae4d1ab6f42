#pragma once
#include <algorithm>

#include "engine/clock.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "rules/time_helper.h"

namespace Viza {

/// Decides when to request data that the server renews at a known time, `renewalTime`. If a reply contains no
/// new data, `renewalTime` stays the same. The pause before each further request is then twice as long as the
/// last one, up to a limit. While the server can't be reached, the limit is only a few seconds, so that the
/// data arrives soon after a reconnect.
class RenewalTimer {
 public:
  explicit RenewalTimer(float maxPauseSeconds = 300) : m_maxPauseSeconds(maxPauseSeconds) {}

  /// Call this in each frame or every second. If it returns true, the caller must send its request.
  /// `renewalTime` is in Unix seconds.
  bool TryTick(int renewalTime) {
    if (TimeHelper::NowTimestamp() < renewalTime) return false;
    const double now = World::Current().GetClock().RealTime();
    const bool isFirst = renewalTime != m_requestedRenewalTime;
    if (!isFirst && now < m_nextRequestAt) return false;
    const float maxPauseSeconds =
        AccountClient::Instance().IsServerReachable() ? m_maxPauseSeconds : kMaxOfflinePauseSeconds;
    m_pauseSeconds = isFirst ? kMinPauseSeconds : std::min(2 * m_pauseSeconds, maxPauseSeconds);
    m_requestedRenewalTime = renewalTime;
    m_nextRequestAt = now + m_pauseSeconds;
    return true;
  }

 private:
  static constexpr float kMinPauseSeconds = 1, kMaxOfflinePauseSeconds = 5;
  float m_maxPauseSeconds;  // longest pause, in seconds
  int m_requestedRenewalTime = -1;
  float m_pauseSeconds = kMinPauseSeconds;
  double m_nextRequestAt = 0;  // time of the next request, in seconds of Clock::RealTime
};

}  // namespace Viza
