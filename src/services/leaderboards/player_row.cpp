#include "services/leaderboards/player_row.h"

#include <algorithm>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/player_season.h"
#include "rules/country_codes.h"
#include "services/clans/clans.h"
#include "services/functions/season/season_change.h"

namespace Viza {

GroupLeaderboardRow GetPlayerRow(const Account& player, const Account& reader) {
  GroupLeaderboardRow row;
  row.name = player.Read<PlayerData_Player>(PlayerDataKey::player).nickname;
  const std::string flag = player.Read<PlayerData_Settings>(PlayerDataKey::settings).flag_code;
  // The client may have stored any text as the flag
  if (std::ranges::count(kCountryCodes, flag) > 0) row.country = flag;
  row.purchased = HasPass(player.Read<PlayerData_Season>(PlayerDataKey::season)) ? "true" : "false";
  row.is_player = player.PlayerId() == reader.PlayerId() ? "true" : "false";
  row.playfab_id = player.PlayFabId();
  if (const auto clan = Clans(player.GetDatabase()).FindClanOf(player.PlayerId())) SetClanFields(*clan, row);
  return row;
}

void SetClanFields(const Clan& clan, GroupLeaderboardRow& row) {
  row.clan_name = clan.name;
  row.clan_emblem_index = clan.info.emblemIndex;
  row.clan_emblem_color = clan.info.emblemColor;
}

}  // namespace Viza
