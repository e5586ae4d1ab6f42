#include "services/results/save_battle.h"

#include <algorithm>

#include "records/dungeons/dungeon_access.h"
#include "records/dungeons/dungeon_progress.h"
#include "records/player_dungeon.h"
#include "records/player_keys.h"
#include "records/player_season.h"
#include "records/results/game_result_rewards.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/exp_rule.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "services/clans/clans.h"
#include "services/functions/grants.h"
#include "services/functions/quests/quest_set.h"
#include "services/functions/season/season_change.h"
#include "services/functions/tickets.h"
#include "services/leaderboards/clan_dungeons.h"
#include "services/leaderboards/daily_league.h"
#include "services/leaderboards/weekly_dungeons.h"
#include "services/results/finished_battle.h"

namespace Viza {

namespace {

constexpr std::size_t kMaxHistoryGames = 50;

void AddToHistory(Account& account, const PlayerData_History& game) {
  account.Update<std::vector<PlayerData_History>>(PlayerDataKey::history, [&](auto& games) {
    games.push_back(game);
    if (games.size() > kMaxHistoryGames) games.erase(games.begin());
  });
}

void UpdateModeRecords(std::string& text, const GameResultInformation& game) {
  auto records = ReadJson<std::vector<ModeRecord>>(text).value_or(std::vector<ModeRecord>());
  auto record = std::ranges::find(records, game.gameMode, &ModeRecord::gameMode);
  if (record == records.end()) record = records.insert(record, ModeRecord{.gameMode = game.gameMode});
  ++(game.isWin ? record->win : record->lose);
  record->streak = NextSignedStreak(record->streak, game.isWin);
  text = WriteJson(records);
}

void UpdatePlayerRecord(PlayerData_Player player, Account& account, const GameResultInformation& game,
                        const GameResultRewards& rewards) {
  player.win += rewards.win;
  player.lose += rewards.lose;
  player.win_streak = rewards.winStreak;
  player.battle_trophy += rewards.history.trophyDiff;
  player.max_battle_trophy += rewards.history.maxTrophyDiff;
  player.best_trophy = std::max(player.best_trophy, player.battle_trophy);
  player.best_season_trophy = std::max(player.best_season_trophy, player.battle_trophy);
  player.max_coop_wave += rewards.history.maxWaveDiff;
  if (rewards.win + rewards.lose > 0) UpdateModeRecords(player.mode_records, game);
  account.Write(PlayerDataKey::player, player);
}

/// Adds the game to the player's progress. ApplyGameProgress is the part that the client calculates too.
void AddBattleProgress(PlayerGameProgress& progress, const GameResultInformation& game, int trophyChange,
                       int powerUps) {
  ApplyGameProgress(progress, game);
  progress.AddProgress(ProgressType::PowerUpCount, powerUps);
  progress.AddProgress(ProgressType::TotalTrophyCount, std::max(trophyChange, 0));
  if (game.gameMode == GameMode::Battle) progress.AddProgress(ProgressType::PlayWithBattle, 1);
  if (game.gameMode == GameMode::Coop) progress.AddProgress(ProgressType::PlayWithCoop, 1);
  const auto games = static_cast<int>(progress.GetProgressValue(ProgressType::GamePlayed));
  progress.Set(ProgressType::LevelAchieved, ExpRule::GetLevel(games));
}

/// After a co-op game, uses up an admission; after a dungeon game, a dungeon heart. Also adds `wonTickets` to
/// the number of tickets won today, which is limited.
void ChargeAndCountTickets(FunctionCall& call, GameMode mode, int wonTickets) {
  InventoryTicket tickets = ReadTickets(call);
  tickets.RewardAmounts += wonTickets;
  if (mode == GameMode::Coop) tickets.CoopAdmission = std::max(tickets.CoopAdmission - 1, 0);
  if (mode == GameMode::Dungeon) tickets.dh = std::max(tickets.dh - 1, 0);
  call.account.Write(PlayerDataKey::ticket, tickets);
}

void UpdateLeaderboards(FunctionCall& call, const GameResultInformation& game, std::int64_t battleStartedAt) {
  SaveSeasonStanding(call, battleStartedAt);
  if (game.gameMode == GameMode::Battle && game.isWin)
    DailyLeague(call.account.GetDatabase()).AddWin(call, battleStartedAt);
  if (game.gameMode != GameMode::Dungeon) return;
  const std::string dungeon = GameModeHelper::GetDungeonIdFromRoomName(game.gameId).id;
  const bool isCleared = game.Outcome() == BattleOutcome::Won;
  WeeklyDungeons::AddResult(call, dungeon, game.ReachedWave(), isCleared);
  ClanDungeons::AddResult(call, dungeon, game.ReachedWave(), isCleared);
}

/// Calculates the rewards of a game as the client does. Also completes their member `history`, which becomes
/// the game's entry in the list of past games.
GameResultRewards CalculateRewards(FunctionCall& call, const BattleSide& side, const FinishedBattle& battle,
                                   const GameResultInformation& game) {
  const ConstantsGeneral& general = TitleData::instance().constants().general;
  const PlayerBeforeGame before{.winStreak = side.player.win_streak,
                                .battleTrophy = side.player.battle_trophy,
                                .maxBattleTrophy = side.player.max_battle_trophy,
                                .isTicketLimitReached = GameModeHelper::IsFullRewardQuorinChestTicket(
                                    ReadTickets(call).RewardAmounts, general),
                                .isSeasonOngoing = IsRunning(TitleData::instance().season())};
  GameResultRewards rewards = GetGameResultRewards(game, before, general);
  PlayerData_History& history = rewards.history;
  battle.FillHistory(history);
  if (GameModeHelper::IsCoopLike(game.gameMode)) history.wave = game.ReachedWave();
  if (game.gameMode == GameMode::Coop && rewards.isCounted)
    history.maxWaveDiff = std::max(game.wave - side.player.max_coop_wave, 0);
  return rewards;
}

}  // namespace

bool TryConsumeMirrorTicket(Account& account, const RoomResult& result) {
  if (result.game.mode != GameMode::Mirror || result.game.isWithFriend) return true;
  return ConsumeMirrorPayment(account, result.room);
}

static bool HasPassAt(const FunctionCall& call, std::int64_t time) {
  return HasPass(call.account.Read<PlayerData_Season>(PlayerDataKey::season), time);
}

bool CanPayForGame(const FunctionCall& call, GameMode mode) {
  if (mode == GameMode::Coop) return HasPassAt(call, call.now) || ReadTickets(call).CoopAdmission > 0;
  return mode != GameMode::Dungeon || ReadTickets(call).dh > 0;
}

bool WasAllowedToPlay(const FunctionCall& call, const RoomResult& result, bool hadTicket) {
  const GameMode mode = result.game.mode;
  const bool isPaid = hadTicket || CanPayForGame(call, mode);
  if (mode == GameMode::Coop) return isPaid || HasPassAt(call, result.RoomCreatedAt());
  if (mode != GameMode::Dungeon) return true;
  const auto& [id, level] = result.game.dungeon;
  const auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  const auto towers = call.account.Read<std::vector<InventoryViza>>(PlayerDataKey::dices);
  const auto cleared = call.account.Read<PlayerData_Dungeon>(PlayerDataKey::dungeon);
  const Dungeon& content = TitleData::instance().dungeon();
  const auto getLockedReasonAt = [&](std::int64_t time) {
    int requiredTier = 0, requiredCritical = 0;
    return DungeonHelper::GetLockedReason(
        id, TrophyRule::GetTier(player.max_battle_trophy), RarityRule::CalcCriticalDamage(towers),
        requiredTier, requiredCritical,
        {content, cleared, TimeHelper::FromTimestamp(static_cast<int>(time))});
  };
  // The dungeon may have expired while the player was looking for a partner. The game is still allowed then.
  constexpr int kMaxSearchSeconds = 300;
  auto locked = getLockedReasonAt(result.RoomCreatedAt());
  if (locked == DungeonLockedReason::Expired)
    locked = getLockedReasonAt(result.RoomCreatedAt() - kMaxSearchSeconds);
  const Dungeon_Dungeon* dungeon = DungeonHelper::GetDungeon(content, id);
  const bool isLevelUnlocked =
      !dungeon || level <= DungeonHelper::GetCompletedDungeonLevel(cleared, dungeon) + 1;
  return locked == DungeonLockedReason::None && isLevelUnlocked && isPaid;
}

void SaveBattle(FunctionCall& call, const BattleSide& side, const FinishedBattle& battle,
                bool countsAsProgress) {
  Account& account = call.account;
  const GameResultInformation game = battle.GetResultFor(side);
  const GameResultRewards rewards = CalculateRewards(call, side, battle, game);
  const PlayerData_History& won = rewards.history;

  AddToHistory(account, won);
  if (won.Outcome() == BattleOutcome::Void) return;
  if (countsAsProgress) {
    RefreshQuestsForBattle(call, battle.RoomCreatedAt());
    const auto before = account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
    PlayerGameProgress progress = before;
    AddBattleProgress(progress, game, won.trophyDiff, battle.GetPowerUpCount(side));
    account.Write(PlayerDataKey::gameProgress, progress);
    MailExpiredQuestRewards(call, before, battle.RoomCreatedAt());
    Clans(account.GetDatabase()).AddActivePoint(account.PlayerId());
  }
  if (!rewards.isCounted) return;
  UpdatePlayerRecord(side.player, account, game, rewards);
  GrantAll(call, {.coin = won.wonCoin, .diamond = won.wonDiamond, .coopTicket = won.wonTicket});
  ChargeAndCountTickets(call, game.gameMode, won.wonTicket);
  UpdateLeaderboards(call, game, battle.RoomCreatedAt());
  account.Update<PlayerData_Season>(PlayerDataKey::season,
                                    [&](auto& season) { season.Crowns += rewards.seasonCrowns; });
  if (!won.isCompleted) return;
  account.Update<PlayerData_Dungeon>(PlayerDataKey::dungeon, [&](auto& dungeons) {
    const auto [id, level] = GameModeHelper::GetDungeonIdFromRoomName(game.gameId);
    DungeonHelper::CompleteDungeon(dungeons, id, level);
  });
}

}  // namespace Viza
