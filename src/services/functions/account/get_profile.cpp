#include <algorithm>

#include "records/functions/account.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/player_season.h"
#include "rules/constants/board.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/exp_rule.h"
#include "services/clans/clans.h"
#include "services/functions/season/season_change.h"
#include "services/functions/server_functions.h"

namespace Viza::Functions {
namespace {

/// Returns the player's decks. The player's client may have written invalid sizes or an invalid selection.
/// They are corrected, so that other clients can display the decks.
PlayerProfileDecks DecksOf(const Account& account) {
  PlayerProfileDecks shown{
      .decks = account.Read<std::vector<Deck>>(PlayerDataKey::decks),
      .selected_deck = account.Read<int>(PlayerDataKey::selectedDeck),
      .dices = account.Read<std::vector<InventoryViza>>(PlayerDataKey::dices),
      .tower_infos = account.Read<std::vector<AdditionalTowerInfo>>(PlayerDataKey::tower_infos)};
  shown.decks.resize(Constants::decksCount);
  for (Deck& deck : shown.decks) deck.Dices.resize(Constants::handVizaCount);
  shown.selected_deck = std::clamp(shown.selected_deck, 0, Constants::decksCount - 1);
  return shown;
}

PlayerProfileStats StatsOf(const PlayerData_Player& player) {
  return {.win = player.win,
          .lose = player.lose,
          .win_streak = player.win_streak,
          .battle_trophy = player.battle_trophy,
          .max_battle_trophy = player.max_battle_trophy,
          .max_coop_wave = player.max_coop_wave,
          .best_trophy = player.best_trophy,
          .best_season_trophy = player.best_season_trophy};
}

std::optional<PlayerProfileClan> ClanOf(const Account& account) {
  const auto clan = Clans(account.GetDatabase()).FindClanOf(account.PlayerId());
  return clan ? std::optional(PlayerProfileClan{clan->id, clan->name, clan->info}) : std::nullopt;
}

ProfileReply Handle(FunctionCall& call, const GetProfile& request) {
  const auto target = call.account.FindAccount(request.targetUserId);
  if (!target) throw Refused("no such player");
  const auto player = target->Read<PlayerData_Player>(PlayerDataKey::player);
  const auto progress = target->Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  const auto games = static_cast<int>(progress.GetProgressValue(ProgressType::GamePlayed));
  return {PlayerProfileData{.Id = request.targetUserId,
                            .nickname = player.nickname,
                            .PassQuori = HasPass(target->Read<PlayerData_Season>(PlayerDataKey::season)),
                            .Level = ExpRule::GetLevel(games),
                            .clan = ClanOf(*target),
                            .deck = DecksOf(*target),
                            .stats = StatsOf(player)}};
}
REGISTER_SERVER_FUNCTION(GetProfile)

}  // namespace
}  // namespace Viza::Functions
