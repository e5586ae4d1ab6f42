#pragma once
#include "rules/battles/game_state_info.h"

namespace Viza {

/// Checks whether a room's master keeps the battle going. The master must report each phase when it is due,
/// and monsters must appear, move or leave every few seconds. Without this check, a master could keep the
/// other player in a battle that never ends. Times are in milliseconds.
class MasterMonitor {
 public:
  /// If `isDuel` is set, the waves have a fixed length.
  explicit MasterMonitor(bool isDuel = false) : m_isDuel(isDuel) {}

  /// Sets who is the master now. A new master gets the full time for the current phase.
  void SetMaster(int master, std::int64_t nowMilliseconds);
  /// Call it when the master reports a phase. Repeated and earlier phases don't extend the deadlines, except
  /// in a new master's first report. `clock` is the time on the room's clock.
  void OnPhaseReported(const GameStateInfo& phase, int clock, std::int64_t nowMilliseconds);
  void OnMonstersChanged(bool hasNoMonsters, std::int64_t nowMilliseconds);
  /// Call it when a king has fallen. After that, the end of the battle is due within seconds.
  void OnKingFallen(std::int64_t nowMilliseconds);
  /// Extends all deadlines by a time in which no player could send anything.
  void ExtendDeadlines(std::int64_t milliseconds);

  bool IsStalled(std::int64_t nowMilliseconds) const;
  /// Whether the current fight takes unusually long. The master may be keeping the monsters from arriving; if
  /// so, the other player can finish the fight as master.
  bool IsFightTooSlow(std::int64_t nowMilliseconds) const;
  /// Whether the master alone is responsible for the current phase. The first phase that a new master reports
  /// still depends on what the previous master did.
  bool IsMasterResponsibleForPhase() const { return m_reportCount > 1; }

 private:
  void SetPhaseDeadlines(std::int64_t nowMilliseconds);
  bool IsFighting() const;

  bool m_isDuel;
  int m_master = 0;
  GameStateInfo m_phase;
  // the number of phase reports accepted from this master
  int m_reportCount = 0;
  std::int64_t m_nextPhaseDueAt = 0;       // time by which the master must report the next phase
  std::int64_t m_monstersAppearUntil = 0;  // until this time, more monsters may appear
  std::int64_t m_monstersChangedAt = 0;
  /// Since when this master is responsible for the current wave or boss round.
  std::int64_t m_roundStartedAt = 0;
};

}  // namespace Viza
