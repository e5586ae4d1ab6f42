#pragma once
#include <string>

#include "engine/ordered_map.h"
#include "rules/battles/battle_outcome.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The outcome of a battle for one player. The result screen shows it, and the player's counters are updated
/// from it.
struct GameResultInformation {
  GameMode gameMode{};
  std::string winnerId;
  std::string loserId;
  std::string gameId;
  bool isWin = false;   // whether `winnerId` is this player
  bool isDraw = false;  // both kings fell at once; "winner" and "loser" then only distinguish the sides
  bool isSurrender = false;
  int wave = 0;      // the last wave that counts for this player; only set in co-op games and dungeons
  int lastWave = 0;  // the last wave that the partners reached, even if this player had left
  int winnerHP = 0;
  int loserHP = 0;
  int killMonstersCount = 0;
  int killBossesCount = 0;
  int activeSkillUsedCount = 0;
  int winnerTrophy = 0;
  int loserTrophy = 0;
  bool isBattleBoosted = false;
  int winningStreak = 0;
  int mergeCount = 0;
  int dot7SummonedCount = 0;
  int normalTowerSummonedCount = 0;
  std::string winnerClanId;
  std::string loserClanId;
  bool activatedBattleTrophyBonus = false;
  bool activatedBattleCoinBonus = false;
  bool activatedDungeonQuorinTicketBonus = false;  // true if either partner has it, as they share it
  bool isVoid = false;                             // the battle doesn't count for this player
  bool hasNoMirrorPrize = false;                   // this player gets no prize for the mirror game

  BattleOutcome Outcome() const;
  /// The wave shown for co-op games and dungeons.
  int ReachedWave() const;

  /// How many bosses of each kind this player has killed. The keys are the names of BossType.
  const OrderedMap<std::string, int>& BossKillCountMap() const { return m_bossKillCounts; }
  bool KilledAnyBoss() const { return !m_bossKillCounts.IsEmpty(); }
  int GetBossKillCount(BossType boss) const;
  void SetBossKillCountMine(BossType boss, int count);

 private:
  OrderedMap<std::string, int> m_bossKillCounts;
};

}  // namespace Viza
