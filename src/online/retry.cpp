#include "online/retry.h"

#include <algorithm>
#include <memory>
#include <optional>

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

static double CappedRealTime() { return World::Current().GetClock().CappedRealTime(); }

RetryTimer::RetryTimer(RetryPolicy policy)
    : m_policy(std::move(policy)),
      m_delaySeconds(m_policy.firstDelaySeconds),
      m_lastReplyAt(CappedRealTime()) {}

void RetryTimer::OnAttemptEnded(RequestResult result) {
  if (result == RequestResult::NoReply) {
    m_nextRetryAt = CappedRealTime() + m_delaySeconds;
    m_delaySeconds = std::min(2 * m_delaySeconds, m_policy.maxDelaySeconds);
  } else {
    m_lastReplyAt = CappedRealTime();
    m_nextRetryAt = 0;
    m_delaySeconds = m_policy.firstDelaySeconds;
  }
}

bool RetryTimer::IsRetryDue() const { return CappedRealTime() >= m_nextRetryAt; }
bool RetryTimer::ShouldGiveUp(double since) const {
  return !IsStillNeeded() || CappedRealTime() - std::max(since, m_lastReplyAt) > m_policy.timeoutSeconds;
}

Routine RunWithRetries(std::function<Routine(RequestResult&)> attempt, RetryPolicy policy,
                       RequestCallback onEnd) {
  RetryTimer timer(std::move(policy));
  auto result = RequestResult::NoReply;
  while (result == RequestResult::NoReply && !timer.ShouldGiveUp()) {
    co_await attempt(result);
    timer.OnAttemptEnded(result);
    if (result == RequestResult::NoReply)
      co_await Until{[&] { return timer.IsRetryDue() || timer.ShouldGiveUp(); }};
  }
  if (onEnd) onEnd(result);
}

/// Makes one attempt and waits for its end. Also stops waiting when the request is no longer wanted, because
/// an attempt may never report its end.
static Routine RunAttempt(Attempt attempt, std::function<bool()> isWanted, RequestResult& result) {
  const auto received = std::make_shared<std::optional<RequestResult>>();
  attempt([received](RequestResult attemptResult) { *received = attemptResult; });
  co_await Until{[&] { return received->has_value() || (isWanted && !isWanted()); }};
  result = received->value_or(RequestResult::NoReply);
}

Routine RunWithRetries(Attempt attempt, RetryPolicy policy, RequestCallback onEnd) {
  return RunWithRetries([attempt = std::move(attempt), isWanted = policy.isStillNeeded](
                            RequestResult& result) { return RunAttempt(attempt, isWanted, result); },
                        std::move(policy), std::move(onEnd));
}

}  // namespace Viza
