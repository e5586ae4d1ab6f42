#include "services/leaderboards/player_row.h"

#include <algorithm>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/player_season.h"
#include "rules/country_codes.h"
#include "rules/title_data.h"
#include "services/clans/clans.h"
#include "services/functions/season/season_change.h"

namespace Viza {

void CreatePlayerRowCache(Database& database) {
  database.RunScript(R"(
CREATE TEMP TABLE player_rows(
  player INTEGER PRIMARY KEY, name TEXT NOT NULL, country TEXT NOT NULL, purchased TEXT NOT NULL,
  playfab_id TEXT NOT NULL, clan_name TEXT NOT NULL, clan_emblem_index INTEGER NOT NULL,
  clan_emblem_color TEXT NOT NULL) STRICT;
CREATE TEMP TRIGGER row_of_new_record AFTER INSERT ON documents WHEN new.key IN ('player', 'settings', 'season')
  BEGIN DELETE FROM player_rows WHERE player=new.player; END;
CREATE TEMP TRIGGER row_of_record AFTER UPDATE ON documents WHEN new.key IN ('player', 'settings', 'season')
  BEGIN DELETE FROM player_rows WHERE player=new.player; END;
CREATE TEMP TRIGGER row_of_lost_record AFTER DELETE ON documents
  BEGIN DELETE FROM player_rows WHERE player=old.player; END;
CREATE TEMP TRIGGER row_of_new_member AFTER INSERT ON clan_members
  BEGIN DELETE FROM player_rows WHERE player=new.player; END;
CREATE TEMP TRIGGER row_of_lost_member AFTER DELETE ON clan_members
  BEGIN DELETE FROM player_rows WHERE player=old.player; END;
CREATE TEMP TRIGGER rows_of_clan AFTER UPDATE ON clans
  BEGIN DELETE FROM player_rows WHERE player IN (SELECT player FROM clan_members WHERE clan=new.id); END;
)");
}

static GroupLeaderboardRow MakeRow(const Account& player) {
  GroupLeaderboardRow row;
  row.name = player.Read<PlayerData_Player>(PlayerDataKey::player).nickname;
  const std::string flag = player.Read<PlayerData_Settings>(PlayerDataKey::settings).flag_code;
  // The client may have stored any text as the flag
  if (std::ranges::count(kCountryCodes, flag) > 0) row.country = flag;
  if (const auto season = player.Read<PlayerData_Season>(PlayerDataKey::season); season.PassQuori)
    row.purchased = std::to_string(season.Number);  // the season for which the player has the pass
  row.playfab_id = player.PlayFabId();
  if (const auto clan = Clans(player.GetDatabase()).FindClanOf(player.PlayerId())) SetClanFields(*clan, row);
  return row;
}

static std::optional<GroupLeaderboardRow> FindCachedRow(const Account& player) {
  Rows ready = player.GetDatabase().Query(
      "SELECT name, country, purchased, playfab_id, clan_name, clan_emblem_index, clan_emblem_color "
      "FROM player_rows WHERE player=?",
      player.PlayerId());
  if (!ready.Next()) return std::nullopt;
  GroupLeaderboardRow row;
  row.name = ready.Text(0);
  row.country = ready.Text(1);
  row.purchased = ready.Text(2);
  row.playfab_id = ready.Text(3);
  row.clan_name = ready.Text(4);
  row.clan_emblem_index = static_cast<int>(ready.Int(5));
  row.clan_emblem_color = ready.Text(6);
  return row;
}

GroupLeaderboardRow GetPlayerRow(const Account& player, const Account& reader) {
  auto row = FindCachedRow(player);
  if (!row) {
    row = MakeRow(player);
    player.GetDatabase().Run("INSERT INTO player_rows VALUES(?,?,?,?,?,?,?,?)", player.PlayerId(), row->name,
                             row->country, row->purchased, row->playfab_id, row->clan_name,
                             row->clan_emblem_index, row->clan_emblem_color);
  }
  const Season& season = TitleData::instance().season();
  row->purchased = IsRunning(season) && row->purchased == std::to_string(season.number) ? "true" : "false";
  row->is_player = player.PlayerId() == reader.PlayerId() ? "true" : "false";
  return *std::move(row);
}

void SetClanFields(const Clan& clan, GroupLeaderboardRow& row) {
  row.clan_name = clan.name;
  row.clan_emblem_index = clan.info.emblemIndex;
  row.clan_emblem_color = clan.info.emblemColor;
}

}  // namespace Viza
