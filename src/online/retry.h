#pragma once
#include <functional>
#include <limits>

#include "engine/routine.h"

namespace Viza {

/// How a request ended. Refused: it has failed and must not be retried. NoReply: there was no useful reply,
/// so it can be retried.
enum class RequestResult { Succeeded, Refused, NoReply };
using RequestCallback = std::function<void(RequestResult)>;

/// How long a request is retried, and how often.
struct RetryPolicy {
  // Stops after this time without a useful reply.
  double timeoutSeconds = std::numeric_limits<double>::infinity();
  float firstDelaySeconds = 0.5f, maxDelaySeconds = 10;  // the delay doubles after each failure
  // Returns false when the request is no longer needed. Null: always needed.
  std::function<bool()> isStillNeeded = {};
};

/// Decides when a request is retried, and when to give up.
class RetryTimer {
 public:
  explicit RetryTimer(RetryPolicy policy);
  void OnAttemptEnded(RequestResult result);  // call this after each attempt
  bool IsStillNeeded() const { return !m_policy.isStillNeeded || m_policy.isStillNeeded(); }
  bool IsRetryDue() const;
  /// Whether to give up a request that was made at `since` (Clock::CappedRealTime()).
  bool ShouldGiveUp(double since = 0) const;

 private:
  RetryPolicy m_policy;
  float m_delaySeconds;
  double m_lastReplyAt, m_nextRetryAt = 0;  // Clock::CappedRealTime()
};

/// Makes one attempt, and then calls `end` with the result. May never call it if the player's session ends
/// first.
using Attempt = std::function<void(const RequestCallback& end)>;

/// Retries a request until it succeeds or is refused, or until the policy's timeout is over. Then calls
/// `onEnd` with the result, unless the routine was stopped before.
Routine RunWithRetries(Attempt attempt, RetryPolicy policy = {}, RequestCallback onEnd = {});
/// Like the function above, but each attempt is a routine that stores its result in `result`.
Routine RunWithRetries(std::function<Routine(RequestResult& result)> attempt, RetryPolicy policy = {},
                       RequestCallback onEnd = {});

}  // namespace Viza
