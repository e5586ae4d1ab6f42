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
  ResultSide resultSide;
  std::string user;
  std::optional<Account> account;  // empty for a bot, or for a player without a record
  PlayerData_Player player = {};   // record without the results of this battle
  std::string king = {};           // with its level: "Soul|3"
  std::vector<TowerAttr> towers = {};
};

/// A finished battle together with its players' accounts. The room has recorded how the battle ended and what
/// the clients reported. `CorrectReportedValues` limits the reported counts, such as kills and merges, to
/// plausible values.
class FinishedBattle {
 public:
  /// `waves` are those of the battle's dungeon; null if there are none.
  FinishedBattle(RoomResult& result, const DungeonWaveInfo* waves, BattleSide winner, BattleSide loser);

  /// Corrects the values in the result. Call it before `GetResultFor`, `GetPowerUpCount` and `FillHistory`,
  /// which read them.
  void CorrectReportedValues() const;
  /// Sets a value in the result for one side.
  void SetFlag(const BattleSide& side, const SideValue<bool>& flag, bool value) const;
  std::int64_t RoomCreatedAt() const { return m_result.RoomCreatedAt(); }
  /// How long the player has taken part.
  int GetPlayedSeconds(const BattleSide& side) const;
  GameResultInformation GetResultFor(const BattleSide& side) const;
  int GetPowerUpCount(const BattleSide& side) const;
  const RoomPlayer& GetRoomPlayer(const BattleSide& side) const;
  /// Adds both sides' names, trophies, kings and towers, and the battle's waves and times.
  void FillHistory(PlayerData_History& history) const;

  const BattleSide& Winner() const { return m_winner; }
  const BattleSide& Loser() const { return m_loser; }

 private:
  void FillSide(BattleSide& side) const;
  bool IsVoid() const;
  bool IsVoidFor(const BattleSide& side) const;
  void LimitReportedCounts(const BattleSide& side) const;
  bool HadBuff(const BattleSide& side, AdBuffTypes type, const SideValue<bool>& reportedFlagKey) const;
  template <class T>
  T GetReported(const BattleSide& side, const SideValue<T>& value) const {
    return value.Of(side.resultSide).GetFrom(m_result.values);
  }
  int GetLimitedWave() const;
  int GetMaxWaveFor(const BattleSide& side) const;
  BattleLimits MakeLimits(int seconds) const;

  RoomResult& m_result;
  const int m_endedAt;        // Unix seconds
  const int m_roomSeconds;    // since the room was created
  const int m_battleSeconds;  // length of the battle itself, without pauses
  const DungeonWaveInfo* const m_waves;
  BattleSide m_winner, m_loser;
  const BattleLimits m_limits;  // limits for the whole battle
};

}  // namespace Viza
