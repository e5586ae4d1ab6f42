/*
 * Repeats an attempt with growing pauses until it brings an answer or a refusal, or until the
 * patience ends. GoOnAsking reports the end of each attempt to an AskingPace, then waits until the
 * next one is due or the question is given up. The callback overload turns each attempt into a
 * routine through Listen, so both overloads share one loop.
 */
#include "online/asking.h"

#include <algorithm>
#include <memory>
#include <optional>

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

static double Now() { return World::Current().GetClock().LivedTime(); }

AskingPace::AskingPace(Patience patience)
    : m_patience(std::move(patience)), m_pause(m_patience.pause), m_heardAt(Now()) {}

void AskingPace::OnEnd(Heard heard) {
  // With the default patience, the pauses are 0.5, 1, 2, 4, 8 and then 10 seconds.
  if (heard == Heard::Nothing) {
    m_next = Now() + m_pause;
    m_pause = std::min(2 * m_pause, m_patience.longestPause);
  } else {
    m_heardAt = Now();
    m_next = 0;
    m_pause = m_patience.pause;
  }
}

bool AskingPace::IsDue() const { return Now() >= m_next; }
bool AskingPace::IsOver(double since) const {
  // The time runs from the later of `since` and the last answer or refusal.
  return !IsWanted() || Now() - std::max(since, m_heardAt) > m_patience.seconds;
}

Routine GoOnAsking(std::function<Routine(Heard&)> attempt, Patience patience, OnHeard onEnd) {
  AskingPace pace(std::move(patience));
  auto heard = Heard::Nothing;
  while (heard == Heard::Nothing && !pace.IsOver()) {
    co_await attempt(heard);
    pace.OnEnd(heard);
    if (heard == Heard::Nothing) co_await Until{[&] { return pace.IsDue() || pace.IsOver(); }};
  }
  if (onEnd) onEnd(heard);
}

/// Makes one attempt and waits for its end. Also stops waiting when the request is no longer wanted, because
/// an attempt may never report its end.
static Routine Listen(Attempt attempt, std::function<bool()> isWanted, Heard& heard) {
  // Shared with the callback, which may still run after this routine has stopped waiting.
  const auto end = std::make_shared<std::optional<Heard>>();
  attempt([end](Heard how) { *end = how; });
  co_await Until{[&] { return end->has_value() || (isWanted && !isWanted()); }};
  heard = end->value_or(Heard::Nothing);
}

Routine GoOnAsking(Attempt attempt, Patience patience, OnHeard onEnd) {
  return GoOnAsking([attempt = std::move(attempt),
                     isWanted = patience.isWanted](Heard& heard) { return Listen(attempt, isWanted, heard); },
                    std::move(patience), std::move(onEnd));
}

}  // namespace Viza
