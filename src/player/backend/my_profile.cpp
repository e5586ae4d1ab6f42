#include "player/my_profile.h"

#include "player/backend/clan_component.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"

namespace Viza {

static std::optional<PlayerProfileClan> MyClan() {
  if (!ClanComponent::Joined()) return {};
  const ClanData& clan = **ClanComponent::Data;
  return PlayerProfileClan{clan.Key.Id, clan.Name, clan.Info};
}

PlayerProfileData MyProfileData() {
  const PlayerData& player = PlayerData::instance();
  return {.Id = signedInPlayFabId,
          .nickname = player.player.nickname,
          .PassQuori = player.season.PassQuori,
          .Level = player.Level(),
          .clan = MyClan(),
          .deck = {.decks = player.decks,
                   .selected_deck = player.selectedDeck,
                   .dices = player.NormalTowers(),
                   .tower_infos = player.additionalTowerInfos},
          .stats = {.win = player.Win(),
                    .lose = player.Lose(),
                    .win_streak = player.WinStreak(),
                    .battle_trophy = player.BattleTrophy(),
                    .max_battle_trophy = player.MaxBattleTrophy(),
                    .max_coop_wave = player.MaxCoopWave(),
                    .best_trophy = player.BestTrophy(),
                    .best_season_trophy = player.player.best_season_trophy}};
}

}  // namespace Viza
