#pragma once
#include <string>

#include "engine/ordered_map.h"
#include "rules/battles/battle_outcome.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The outcome of one battle, as the result screen and the player's counters take it.
struct GameResultInformation {
  GameMode gameMode{};
  std::string winnerId;
  std::string loserId;
  std::string gameId;
  bool isWin = false;   // this player stands on the winner's side
  bool isDraw = false;  // both kings fell at once: then winner and loser only tell the sides apart
  bool isSurrender = false;
  int wave = 0;      // of a game of partners: as far as this one has played it
  int lastWave = 0;  // the one that his partner has reached, also without him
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
  bool activatedDungeonQuorinTicketBonus = false;  // of either: partners share it
  bool isVoid = false;                             // it changes nothing for this player
  bool isUnpaid = false;                           // nobody has paid for a prize

  BattleOutcome Outcome() const;
  /// Of a game of partners, as this player reads it.
  int ReachedWave() const;

  /// Kills by the boss's name; empty until the first count is set.
  const OrderedMap<std::string, int>& BossKillCountMap() const { return m_bossKillCounts; }
  bool KilledAnyBoss() const { return !m_bossKillCounts.IsEmpty(); }
  int GetBossKillCount(BossType boss) const;
  void SetBossKillCountMine(BossType boss, int count);

 private:
  OrderedMap<std::string, int> m_bossKillCounts;
};

}  // namespace Viza
