#include "services/rooms/battle_watch.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "rules/battles/game_state_validation.h"

namespace Viza {

// StandsStill() adds kLongestSilence to the deadlines, because messages may arrive this much later.
static constexpr std::int64_t kLongestSilence = 10'000;
static constexpr std::int64_t kPreparation = 3'000, kLongestFight = 300'000;
static constexpr std::int64_t kUsualFight = 120'000;  // one fight in a thousand lasts longer
static constexpr std::int64_t kEmptyRoads = 5'000;    // longest allowed time between calls of HearRoads()

void BattleWatch::SetMaster(int master, std::int64_t now) {
  if (std::exchange(m_master, master) == master) return;
  m_told = 0;
  m_movedAt = m_roundAt = now;
  BeginPhase(now);
}

bool BattleWatch::IsFight() const {
  const bool isRound = m_phase.gameState == GameState::Wave || m_phase.gameState == GameState::Boss;
  return isRound && m_phase.currentStateProgress == PhaseStep::Fighting;
}

void BattleWatch::BeginPhase(std::int64_t now) {
  const std::int64_t told = std::int64_t{m_phase.endServerTimestamp} - m_phase.startServerTimestamp;
  m_monstersUntil = now + std::clamp<std::int64_t>(told, 0, kLongestFight);
  const bool isFixed = m_isDuel && m_phase.gameState == GameState::Wave;
  m_dueAt = !IsFight() ? now + kPreparation : isFixed ? m_monstersUntil : now + kLongestFight;
}

void BattleWatch::HearPhase(const GameStateInfo& phase, int clock, std::int64_t now) {
  const auto place = [](const GameStateInfo& at) {
    return std::tuple(at.gameState == GameState::Ending, at.waveRound, at.gameState, at.currentStateProgress,
                      at.spawnedBossCountInWave);
  };
  if (!IsValidGameState(phase, clock) || (m_told > 0 && place(phase) <= place(m_phase))) return;
  if (phase.waveRound != m_phase.waveRound || phase.gameState != m_phase.gameState) m_roundAt = now;
  m_phase = phase;
  ++m_told;
  BeginPhase(now);
}

void BattleWatch::HearRoads(bool areEmpty, std::int64_t now) {
  m_movedAt = now;
  if (areEmpty && IsFight() && IsOwnPhase() && now >= m_monstersUntil)
    m_dueAt = std::min(m_dueAt, now + kPreparation);
}

void BattleWatch::HearFall(std::int64_t now) { m_dueAt = std::min(m_dueAt, now + kPreparation); }

void BattleWatch::ExtendDeadlines(std::int64_t milliseconds) {
  for (std::int64_t* time : {&m_dueAt, &m_monstersUntil, &m_movedAt, &m_roundAt}) *time += milliseconds;
}

bool BattleWatch::StandsStill(std::int64_t now) const {
  return now >= std::min(m_dueAt, m_movedAt + kEmptyRoads) + kLongestSilence;
}

bool BattleWatch::TakesLong(std::int64_t now) const {
  return IsFight() && IsOwnPhase() && now >= m_roundAt + kUsualFight;
}

}  // namespace Viza
