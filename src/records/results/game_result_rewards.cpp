#include "records/results/game_result_rewards.h"

#include <algorithm>

#include "engine/format.h"
#include "engine/log.h"
#include "records/progress.h"
#include "rules/battles/battle_rule.h"
#include "rules/battles/coop_rule.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/battles/game_result_information.h"
#include "rules/constants/in_app_ad.h"
#include "rules/constants/lobby.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/dungeons/dungeon_rule.h"
#include "rules/player_types.h"
#include "rules/quests/quest_kinds.h"

namespace Viza {

int NextSignedStreak(int streak, bool isWin) {
  return isWin ? std::max(streak, 0) + 1 : std::min(streak, 0) - 1;
}

static int CalcWonTickets(const GameResultInformation& result) {
  if (result.gameMode == GameMode::Coop) return CoopRule::wonTicket(result.wave);
  if (result.gameMode != GameMode::Dungeon) return 0;
  const int tickets = DungeonRule::wonTicket(result.wave, result.wave, true);
  constexpr int kBuffType = static_cast<int>(AdBuffTypes::DungeonQuorinTicketBonus);
  return result.activatedDungeonQuorinTicketBonus ? Constants::InAppAd::GetBuffedValue(kBuffType, tickets)
                                                  : tickets;
}

static int CalcEarnedCrowns(const GameResultInformation& result) {
  switch (result.gameMode) {
    case GameMode::Battle:
    case GameMode::Mirror:
      return BattleRule::earnedCrown(result.isWin, result.winnerHP);
    case GameMode::Coop:
      return CoopRule::earnedCrown(result.wave);
    case GameMode::Dungeon:
      return DungeonRule::earnedCrown(result.winnerHP, result.loserHP, result.isSurrender);
    default:
      return 0;
  }
}

static void SetBattleRewards(PlayerData_History& history, const GameResultInformation& result,
                             const PlayerBeforeGame& before, int streak, const ConstantsGeneral& constants) {
  if (!result.isWin) {
    history.trophyDiff =
        -std::min(before.battleTrophy, BattleRule::lostTrophy(result.winnerTrophy, result.loserTrophy));
    return;
  }
  history.wonCoin = BattleRule::wonCoin(streak);
  history.trophyDiff = BattleRule::wonTrophy(result.winnerTrophy, result.loserTrophy, streak, constants);
  const auto buff = [](int& amount, AdBuffTypes type, std::string_view line) {
    const int old = std::exchange(amount, Constants::InAppAd::GetBuffedValue(static_cast<int>(type), amount));
    Log(Format(line, old, amount));
  };
  if (result.activatedBattleTrophyBonus)
    buff(history.trophyDiff, AdBuffTypes::BattleTrophyBonus, "trophy diff is from {0} to {1} due to adBuff.");
  if (result.activatedBattleCoinBonus)
    buff(history.wonCoin, AdBuffTypes::BattleCoinBonus, "Won coin is from {0} to {1} due to adBuff.");
}

GameResultRewards GetGameResultRewards(const GameResultInformation& result, const PlayerBeforeGame& before,
                                       const ConstantsGeneral& constants) {
  const GameMode mode = result.gameMode;
  GameResultRewards rewards;
  PlayerData_History& history = rewards.history;
  history.gameMode = mode;
  history.wasBattleWithFriend = GameModeHelper::IsBattleWF(result.gameId);
  history.gameId = result.gameId;
  history.outcome = result.Outcome();
  history.isWin = result.isWin && !result.isDraw;
  history.isDraw = result.isDraw;
  history.isSurrender = result.isSurrender;
  history.opponentId = result.isWin ? result.loserId : result.winnerId;

  rewards.winStreak = before.winStreak;
  const bool isDecided = history.outcome == BattleOutcome::Won || history.outcome == BattleOutcome::Lost;
  rewards.isCounted = isDecided && !history.wasBattleWithFriend;
  if (rewards.isCounted) {
    // Partners don't play against each other. The result lists one of them as the winner, but that has
    // nothing to do with their success.
    if (!GameModeHelper::IsCoopLike(mode)) {
      (result.isWin ? rewards.win : rewards.lose) = 1;
      rewards.winStreak = NextSignedStreak(before.winStreak, result.isWin);
    }
    if (mode == GameMode::Coop) rewards.coopAdmission = -1;
    if (!before.isTicketLimitReached) history.wonTicket = CalcWonTickets(result);
    if (mode == GameMode::Battle) SetBattleRewards(history, result, before, rewards.winStreak, constants);
    if (mode == GameMode::Mirror && result.isWin && !result.hasNoMirrorPrize)
      history.wonDiamond = Constants::randomMirrorModePrizeDiamonds;
    if (before.isSeasonOngoing) rewards.seasonCrowns = CalcEarnedCrowns(result);
    history.earnedCrown = rewards.seasonCrowns;
    if (result.isWin)
      history.maxTrophyDiff = std::max(before.battleTrophy + history.trophyDiff - before.maxBattleTrophy, 0);
  }
  if (mode == GameMode::Dungeon && isDecided) {
    history.earnedCrown = CalcEarnedCrowns(result);
    history.isCompleted = history.outcome == BattleOutcome::Won;
  }
  return rewards;
}

static void ApplyDungeonProgress(PlayerGameProgress& progress, const std::string& dungeonId,
                                 bool isCompleted) {
  progress.AddProgress(ProgressType::DungeonPlayed, 1);
  if (dungeonId.empty()) return;
  const bool isWeekly = DungeonHelper::IsWeekly(dungeonId);
  if (isWeekly) progress.AddProgress(ProgressType::WeeklyDungeonPlayed, 1);
  if (isCompleted) progress.AddProgress(ProgressType::DungeonCleared, 1);
  if (isCompleted && isWeekly) progress.AddProgress(ProgressType::WeeklyDungeonCleared, 1);
}

void ApplyGameProgress(PlayerGameProgress& progress, const GameResultInformation& result) {
  const BattleOutcome outcome = result.Outcome();
  if (outcome == BattleOutcome::Void) return;
  const RoomName room = RoomName::Parse(result.gameId);
  progress.AddProgress(ProgressType::KillMonstersCount, result.killMonstersCount);
  progress.AddProgress(ProgressType::KillBossesCount, result.killBossesCount);
  for (const auto& [name, kills] : result.BossKillCountMap())
    if (const auto boss = ValueOf<BossType>(name)) progress.AddProgress(*boss, kills);

  // In co-op games and dungeons, the players are partners, so neither wins against the other.
  const bool isDuel = result.gameMode == GameMode::Battle || result.gameMode == GameMode::Mirror;
  if (isDuel && outcome != BattleOutcome::Draw && !room.IsFriendlyDuel()) {
    const bool hasWon = outcome == BattleOutcome::Won;
    progress.AddProgress(hasWon ? ProgressType::WinCount : ProgressType::LoseCount, 1);
    if (hasWon && progress.GetProgressValue(ProgressType::MaxWinningStreak) < result.winningStreak)
      progress.Set(ProgressType::MaxWinningStreak, result.winningStreak);
  }
  progress.AddProgress(ProgressType::GamePlayed, 1);
  if (isDuel) progress.AddProgress(ProgressType::PvpPlayed, 1);
  if (result.gameMode == GameMode::Mirror) progress.AddProgress(ProgressType::MirrorPlayed, 1);
  if (result.gameMode == GameMode::Coop) progress.AddProgress(ProgressType::CoopPlayed, 1);
  if (result.gameMode == GameMode::Dungeon)
    ApplyDungeonProgress(progress, room.dungeon.id, outcome == BattleOutcome::Won);

  progress.AddProgress(ProgressType::ActiveSkillUsed, result.activeSkillUsedCount);
  progress.AddProgress(ProgressType::MergeCount, result.mergeCount);
  progress.AddProgress(ProgressType::Dot7SummonedCount, result.dot7SummonedCount);
  progress.AddProgress(ProgressType::NormalTowerSummonedCount, result.normalTowerSummonedCount);
}

}  // namespace Viza
