#include "services/rooms/master_monitor.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "rules/battles/game_state_validation.h"

namespace Viza {

// IsStalled() adds kMessageDelayTolerance to the deadlines, because messages may arrive this much later.
static constexpr std::int64_t kMessageDelayTolerance = 10'000;
static constexpr std::int64_t kPhaseChangeTimeout = 3'000, kMaxFightDuration = 300'000;
static constexpr std::int64_t kSlowFightDuration = 120'000;  // one fight in a thousand lasts longer
// Longest allowed time between calls of OnMonstersChanged().
static constexpr std::int64_t kMaxMonsterChangeInterval = 5'000;

void MasterMonitor::SetMaster(int master, std::int64_t nowMilliseconds) {
  if (std::exchange(m_master, master) == master) return;
  m_reportCount = 0;
  m_monstersChangedAt = m_roundStartedAt = nowMilliseconds;
  SetPhaseDeadlines(nowMilliseconds);
}

bool MasterMonitor::IsFighting() const {
  const bool isFightPhase = m_phase.gameState == GameState::Wave || m_phase.gameState == GameState::Boss;
  return isFightPhase && m_phase.currentStateProgress == PhaseStep::Fighting;
}

void MasterMonitor::SetPhaseDeadlines(std::int64_t nowMilliseconds) {
  const std::int64_t reportedDuration =
      std::int64_t{m_phase.endServerTimestamp} - m_phase.startServerTimestamp;
  m_monstersAppearUntil = nowMilliseconds + std::clamp<std::int64_t>(reportedDuration, 0, kMaxFightDuration);
  const bool hasFixedDuration = m_isDuel && m_phase.gameState == GameState::Wave;
  m_nextPhaseDueAt = !IsFighting()      ? nowMilliseconds + kPhaseChangeTimeout
                     : hasFixedDuration ? m_monstersAppearUntil
                                        : nowMilliseconds + kMaxFightDuration;
}

void MasterMonitor::OnPhaseReported(const GameStateInfo& phase, int clock, std::int64_t nowMilliseconds) {
  const auto getOrder = [](const GameStateInfo& at) {
    return std::tuple(at.gameState == GameState::Ending, at.waveRound, at.gameState, at.currentStateProgress,
                      at.spawnedBossCountInWave);
  };
  if (!IsValidGameState(phase, clock) || (m_reportCount > 0 && getOrder(phase) <= getOrder(m_phase))) return;
  if (phase.waveRound != m_phase.waveRound || phase.gameState != m_phase.gameState)
    m_roundStartedAt = nowMilliseconds;
  m_phase = phase;
  ++m_reportCount;
  SetPhaseDeadlines(nowMilliseconds);
}

void MasterMonitor::OnMonstersChanged(bool hasNoMonsters, std::int64_t nowMilliseconds) {
  m_monstersChangedAt = nowMilliseconds;
  if (hasNoMonsters && IsFighting() && IsMasterResponsibleForPhase() &&
      nowMilliseconds >= m_monstersAppearUntil)
    m_nextPhaseDueAt = std::min(m_nextPhaseDueAt, nowMilliseconds + kPhaseChangeTimeout);
}

void MasterMonitor::OnKingFallen(std::int64_t nowMilliseconds) {
  m_nextPhaseDueAt = std::min(m_nextPhaseDueAt, nowMilliseconds + kPhaseChangeTimeout);
}

void MasterMonitor::ExtendDeadlines(std::int64_t milliseconds) {
  for (std::int64_t* time :
       {&m_nextPhaseDueAt, &m_monstersAppearUntil, &m_monstersChangedAt, &m_roundStartedAt})
    *time += milliseconds;
}

bool MasterMonitor::IsStalled(std::int64_t nowMilliseconds) const {
  return nowMilliseconds >=
         std::min(m_nextPhaseDueAt, m_monstersChangedAt + kMaxMonsterChangeInterval) + kMessageDelayTolerance;
}

bool MasterMonitor::IsFightTooSlow(std::int64_t nowMilliseconds) const {
  return IsFighting() && IsMasterResponsibleForPhase() &&
         nowMilliseconds >= m_roundStartedAt + kSlowFightDuration;
}

}  // namespace Viza
