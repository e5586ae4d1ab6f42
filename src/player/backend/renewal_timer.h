#pragma once
#include <algorithm>

#include "engine/clock.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "rules/time_helper.h"

namespace Viza {

/// Decides when to request data that the server renews at a known time, `nextTime`. If a reply contains no
/// new data, `nextTime` stays the same. The pause before each further request is then twice as long as the
/// last one, up to a limit. While the server can't be reached, the limit is only a few seconds, so that the
/// data arrives soon after a reconnect.
class RenewalTimer {
 public:
  explicit RenewalTimer(float longestPause = 300) : m_longest(longestPause) {}

  /// Call this in each frame or every second. If it returns true, the caller must send its request.
  /// `nextTime` is in Unix seconds.
  bool IsDue(int nextTime) {
    if (TimeHelper::NowTimestamp() < nextTime) return false;
    const double now = World::Current().GetClock().RealTime();
    const bool isFirst = nextTime != m_askedAbout;
    if (!isFirst && now < m_nextQuestion) return false;
    const float longest = AccountClient::Instance().IsServerReachable() ? m_longest : kLongestUnserved;
    m_pause = isFirst ? kShortest : std::min(2 * m_pause, longest);
    m_askedAbout = nextTime;
    m_nextQuestion = now + m_pause;
    return true;
  }

 private:
  static constexpr float kShortest = 1, kLongestUnserved = 5;
  float m_longest;  // longest pause, in seconds
  int m_askedAbout = -1;
  float m_pause = kShortest;
  double m_nextQuestion = 0;  // time of the next request, in seconds of Clock::RealTime
};

}  // namespace Viza
