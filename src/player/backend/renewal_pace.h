#pragma once
#include <algorithm>

#include "engine/clock.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "rules/time_helper.h"

namespace Viza {

/// Tells when to ask the services for what they renew at a known time. An answer that brought nothing new has
/// left that time as it was: then the next question waits twice as long. While there is no answer at all, it
/// waits for some seconds only, or what is due would come long after the line.
class RenewalPace {
 public:
  explicit RenewalPace(float longestPause = 300) : m_longest(longestPause) {}

  /// Asked in each frame or second; a yes counts as a question. `nextTime` in Unix seconds.
  bool IsTimeToAsk(int nextTime) {
    if (TimeHelper::NowTimestamp() < nextTime) return false;
    const double now = World::Current().GetClock().RealTime();
    const bool isFirst = nextTime != m_askedAbout;
    if (!isFirst && now < m_nextQuestion) return false;
    const float longest = AccountClient::Instance().IsServed() ? m_longest : kLongestUnserved;
    m_pause = isFirst ? kShortest : std::min(2 * m_pause, longest);
    m_askedAbout = nextTime;
    m_nextQuestion = now + m_pause;
    return true;
  }

 private:
  static constexpr float kShortest = 1, kLongestUnserved = 5;
  float m_longest;  // seconds
  int m_askedAbout = -1;
  float m_pause = kShortest;
  double m_nextQuestion = 0;  // in the world's real seconds
};

}  // namespace Viza
