#include "services/leaderboards/player_row.h"

#include <algorithm>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/player_season.h"
#include "rules/country_codes.h"
#include "services/clans/clans.h"

namespace Viza {

GroupLeaderboardRow PlayerRow(const Account& player, const Account& reader) {
  GroupLeaderboardRow row;
  row.name = player.Read<PlayerData_Player>(PlayerDataKey::player).nickname;
  const std::string flag = player.Read<PlayerData_Settings>(PlayerDataKey::settings).flag_code;
  if (std::ranges::count(kCountryCodes, flag) > 0) row.country = flag;  // clients write it themselves
  row.purchased = player.Read<PlayerData_Season>(PlayerDataKey::season).PassQuori ? "true" : "false";
  row.is_player = player.Player() == reader.Player() ? "true" : "false";
  row.playfab_id = player.PlayFabId();
  if (const auto clan = Clans(player.Storage()).ClanOf(player.Player())) ShowClan(*clan, row);
  return row;
}

void ShowClan(const Clan& clan, GroupLeaderboardRow& row) {
  row.clan_name = clan.name;
  row.clan_emblem_index = clan.info.emblemIndex;
  row.clan_emblem_color = clan.info.emblemColor;
}

}  // namespace Viza
