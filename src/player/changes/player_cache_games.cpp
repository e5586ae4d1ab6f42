#include <algorithm>

#include "core/device/prefs.h"
#include "engine/log.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/player_progress.h"
#include "records/dungeons/dungeon_progress.h"
#include "records/results/game_result_rewards.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/battles/game_result_information.h"
#include "rules/for_debug.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"

namespace Viza {

static const PlayerData_History* FindInHistory(const std::string& gameId) {
  const auto& games = PlayerData::instance().histories;
  const auto game = std::ranges::find(games, gameId, &PlayerData_History::gameId);
  return game == games.end() ? nullptr : &*game;
}

// The player's last game, their account, and when they finished or left the game.
static constexpr TextPreference kLastGameIdPreference{"LastGame"}, kLastGamePlayerIdPreference{"LastGameOf"};
static constexpr IntPreference kLastGameAtPreference{"LastGameAt"};

void PlayerCache::RememberLastGame(const std::string& gameId) {
  kLastGameIdPreference = gameId;
  kLastGamePlayerIdPreference = *signedInPlayFabId;
  kLastGameAtPreference = TimeHelper::NowTimestamp();
}

bool PlayerCache::IsLastGameMissingInAccount() const {
  constexpr int kMaxAgeSeconds = 2 * 3'600;
  const std::string game = kLastGameIdPreference;
  return !game.empty() && std::string(kLastGamePlayerIdPreference) == *signedInPlayFabId &&
         !FindInHistory(game) && TimeHelper::NowTimestamp() - kLastGameAtPreference < kMaxAgeSeconds;
}

bool PlayerCache::TryUseSavedResult(const std::string& gameId) {
  const PlayerData_History* savedGame = FindInHistory(gameId);
  if (!savedGame) return false;
  Log("ProcessGameResult " + gameId + " history alreadyExists");
  lastHistory = *savedGame;
  PlayerDataManager::instance().RejoinedAfterGameFinished(*lastHistory);
  return true;
}

void PlayerCache::ProcessGameResult(const GameResultInformation& result) {
  if (ForDebug::devSingleMode) return;
  Log("ProcessGameResult " + result.gameId);
  RememberLastGame(result.gameId);
  if (TryUseSavedResult(result.gameId)) return;

  PlayerData& data = PlayerData::instance();
  Viza::ApplyGameProgress(data.gameProgress, result);
  const PlayerBeforeGame before{.winStreak = data.WinStreak(),
                                .battleTrophy = data.BattleTrophy(),
                                .maxBattleTrophy = data.MaxBattleTrophy(),
                                .isTicketLimitReached = GameModeHelper::IsFullRewardQuorinChestTicket(),
                                .isSeasonOngoing = IsSeasonOngoing()};
  const GameResultRewards rewards =
      GetGameResultRewards(result, before, TitleData::instance().constants().general);
  const PlayerData_History& game = rewards.history;
  // Coins and diamonds are added by the next read of the account. The result screen displays them from the
  // history.
  win += rewards.win;
  lose += rewards.lose;
  winStreak += rewards.winStreak - before.winStreak;
  coopAdmission += rewards.coopAdmission;
  battleTrophy += game.trophyDiff;
  if (rewards.isCounted) maxBattleTrophy = before.maxBattleTrophy + game.maxTrophyDiff;
  coopTickets += game.wonTicket;
  RewardAmounts += game.wonTicket;
  Crowns += rewards.seasonCrowns;

  if (game.isCompleted) {
    const auto [dungeonId, level] = GameModeHelper::GetDungeonIdFromRoomName(result.gameId);
    DungeonHelper::CompleteDungeon(data.dungeon, dungeonId, level);
    data.DungeonChanged.Raise(data.dungeon);
  }
  lastHistory = game;
  PlayerDataManager::instance().EndGame(game);
}

}  // namespace Viza
