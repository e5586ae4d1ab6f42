#include "online/retry.h"

#include <algorithm>
#include <memory>
#include <optional>

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

static double Now() { return World::Current().GetClock().CappedRealTime(); }

RetryTimer::RetryTimer(RetryPolicy patience)
    : m_patience(std::move(patience)), m_pause(m_patience.pause), m_heardAt(Now()) {}

void RetryTimer::OnEnd(RequestResult heard) {
  if (heard == RequestResult::NoReply) {
    m_next = Now() + m_pause;
    m_pause = std::min(2 * m_pause, m_patience.longestPause);
  } else {
    m_heardAt = Now();
    m_next = 0;
    m_pause = m_patience.pause;
  }
}

bool RetryTimer::IsDue() const { return Now() >= m_next; }
bool RetryTimer::ShouldGiveUp(double since) const {
  return !IsWanted() || Now() - std::max(since, m_heardAt) > m_patience.seconds;
}

Routine RunWithRetries(std::function<Routine(RequestResult&)> attempt, RetryPolicy patience,
                       RequestCallback onEnd) {
  RetryTimer pace(std::move(patience));
  auto heard = RequestResult::NoReply;
  while (heard == RequestResult::NoReply && !pace.ShouldGiveUp()) {
    co_await attempt(heard);
    pace.OnEnd(heard);
    if (heard == RequestResult::NoReply) co_await Until{[&] { return pace.IsDue() || pace.ShouldGiveUp(); }};
  }
  if (onEnd) onEnd(heard);
}

/// Makes one attempt and waits for its end. Also stops waiting when the request is no longer wanted, because
/// an attempt may never report its end.
static Routine Listen(Attempt attempt, std::function<bool()> isWanted, RequestResult& heard) {
  const auto end = std::make_shared<std::optional<RequestResult>>();
  attempt([end](RequestResult how) { *end = how; });
  co_await Until{[&] { return end->has_value() || (isWanted && !isWanted()); }};
  heard = end->value_or(RequestResult::NoReply);
}

Routine RunWithRetries(Attempt attempt, RetryPolicy patience, RequestCallback onEnd) {
  return RunWithRetries([attempt = std::move(attempt), isWanted = patience.isWanted](
                            RequestResult& heard) { return Listen(attempt, isWanted, heard); },
                        std::move(patience), std::move(onEnd));
}

}  // namespace Viza
