#pragma once
#include "rules/battles/game_state_info.h"

namespace Viza {

/// Whether a room's master keeps the battle going: he tells each phase when it is due, and until the end
/// something always comes, moves or goes on the roads. Times in milliseconds.
///
/// Else he could hold the other captive, who can neither play on nor leave.
class BattleWatch {
 public:
  /// The waves of a duel have a fixed length.
  explicit BattleWatch(bool isDuel = false) : m_isDuel(isDuel) {}

  /// Whoever leads now is judged; a new one has his own time.
  void Judge(int master, std::int64_t now);
  /// What he says again, or goes back to, gains him no time. `clock` is the room's.
  void HearPhase(const GameStateInfo& phase, int clock, std::int64_t now);
  void HearRoads(bool areEmpty, std::int64_t now);
  /// A king has fallen, so that the end is all that can follow.
  void HearFall(std::int64_t now);
  /// Nobody could speak for so long.
  void LeaveOut(std::int64_t milliseconds);

  bool StandsStill(std::int64_t now) const;
  /// Hardly any fight takes so long. Perhaps he only keeps the monsters from arriving, and the other can
  /// tell.
  bool TakesLong(std::int64_t now) const;
  /// The phase that lasts is this master's own. The first that he tells builds on what another has left to
  /// him.
  bool IsOwnPhase() const { return m_told > 1; }

 private:
  void BeginPhase(std::int64_t now);
  bool IsFight() const;

  bool m_isDuel;
  int m_master = 0;
  GameStateInfo m_phase;
  int m_told = 0;                    // phases, by this master
  std::int64_t m_dueAt = 0;          // when the next phase must have been told
  std::int64_t m_monstersUntil = 0;  // then a fight is over once the roads are empty
  std::int64_t m_movedAt = 0;
  std::int64_t m_roundAt = 0;  // the first that he told of this round's waves or bosses
};

}  // namespace Viza
