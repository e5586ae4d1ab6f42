#pragma once
#include <optional>
#include <string>
#include <vector>

#include "records/player_history.h"
#include "records/player_records.h"
#include "rules/battles/game_result_information.h"
#include "rules/battles/result_values.h"
#include "rules/player_types.h"
#include "services/accounts/account.h"
#include "services/results/battle_limits.h"
#include "services/rooms/room_result.h"

namespace Viza {

/// One of the two players of a battle.
struct BattleSide {
  ResultSide part;
  std::string user;
  std::optional<Account> account;  // empty for a bot, or for a player without a record
  PlayerData_Player player = {};   // record without the results of this battle
  std::string king = {};           // with its level: "Soul|3"
  std::vector<TowerAttr> towers = {};
};

/// A finished battle together with its players' accounts. The room has recorded how the battle ended and what
/// the clients reported. `Correct` limits the reported counts, such as kills and merges, to plausible values.
class FinishedBattle {
 public:
  /// `waves` are those of the battle's dungeon; null if there are none.
  FinishedBattle(RoomResult& result, const DungeonWaveInfo* waves, BattleSide winner, BattleSide loser);

  /// Corrects the values in the result. Call it before `SeenBy`, `PowerUps` and `Describe`, which read them.
  void Correct() const;
  /// Sets a value in the result for one side.
  void Mark(const BattleSide& side, const SideValue<bool>& what, bool holds) const;
  std::int64_t BegunAt() const { return m_result.BegunAt(); }
  /// How long the player has taken part.
  int SecondsOf(const BattleSide& side) const;
  GameResultInformation SeenBy(const BattleSide& side) const;
  int PowerUps(const BattleSide& side) const;
  const RoomPlayer& SeenInRoom(const BattleSide& side) const;
  /// Adds both sides' names, trophies, kings and towers, and the battle's waves and times.
  void Describe(PlayerData_History& history) const;

  const BattleSide& Winner() const { return m_winner; }
  const BattleSide& Loser() const { return m_loser; }

 private:
  void Read(BattleSide& side) const;
  bool IsVoid() const;
  bool IsVoidFor(const BattleSide& side) const;
  void KeepWithinLimits(const BattleSide& side) const;
  bool HadBuff(const BattleSide& side, AdBuffTypes type, const SideValue<bool>& told) const;
  template <class T>
  T Told(const BattleSide& side, const SideValue<T>& value) const {
    return value.Of(side.part).In(m_result.values);
  }
  int Wave() const;
  int WavesWith(const BattleSide& side) const;
  BattleLimits LimitsOf(int seconds) const;

  RoomResult& m_result;
  const int m_end;          // Unix seconds
  const int m_roomSeconds;  // since the room was created
  const int m_seconds;      // length of the battle itself, without pauses
  const DungeonWaveInfo* const m_waves;
  BattleSide m_winner, m_loser;
  const BattleLimits m_limits;  // limits for the whole battle
};

}  // namespace Viza
