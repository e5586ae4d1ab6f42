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
  std::optional<Account> account;  // none: a bot, or nobody yet
  PlayerData_Player player = {};   // as it was before the battle
  std::string king = {};           // with its level: "Soul|3"
  std::vector<TowerAttr> towers = {};
};

/// A battle that is over, with what the accounts know of those who played it.
///
/// How it ended, and what was told of it meanwhile, is the room's record; it counts as far as there was time
/// for it. Trophies, streaks, buffs and names are the accounts' own.
class FinishedBattle {
 public:
  /// `waves` are those of the battle's dungeon, if it is one.
  FinishedBattle(RoomResult& result, const DungeonWaveInfo* waves, BattleSide winner, BattleSide loser);

  /// Puts into the result what holds. What is asked below is read out of it, as the players will.
  void Correct() const;
  /// Puts into the result whether something holds for one side.
  void Mark(const BattleSide& side, const SideValue<bool>& what, bool holds) const;
  std::int64_t BegunAt() const { return m_result.BegunAt(); }
  /// How long he has played in it.
  int SecondsOf(const BattleSide& side) const;
  GameResultInformation SeenBy(const BattleSide& side) const;
  int PowerUps(const BattleSide& side) const;
  const RoomPlayer& SeenInRoom(const BattleSide& side) const;
  /// Adds what the list of past battles shows of both sides.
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
  const int m_roomSeconds;  // since the room was made
  const int m_seconds;      // of the battle itself
  const DungeonWaveInfo* const m_waves;
  BattleSide m_winner, m_loser;
  const BattleLimits m_limits;  // of both together
};

}  // namespace Viza
