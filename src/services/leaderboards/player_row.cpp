#include "services/leaderboards/player_row.h"

#include <algorithm>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/player_season.h"
#include "rules/country_codes.h"
#include "services/clans/clans.h"

namespace Viza {

void KeepPlayerRows(Database& database) {
  database.RunScript(R"(
CREATE TEMP TABLE player_rows(player INTEGER PRIMARY KEY, row TEXT NOT NULL) STRICT;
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
  if (std::ranges::count(kCountryCodes, flag) > 0) row.country = flag;  // clients write it themselves
  row.purchased = player.Read<PlayerData_Season>(PlayerDataKey::season).PassQuori ? "true" : "false";
  row.playfab_id = player.PlayFabId();
  if (const auto clan = Clans(player.Storage()).ClanOf(player.Player())) ShowClan(*clan, row);
  return row;
}

GroupLeaderboardRow PlayerRow(const Account& player, const Account& reader) {
  Database& database = player.Storage();
  GroupLeaderboardRow row;
  if (Rows ready = database.Query("SELECT row FROM player_rows WHERE player=?", player.Player());
      ready.Next()) {
    FillFromJson(row, ready.Text(0));
  } else {
    row = MakeRow(player);
    database.Run("INSERT INTO player_rows VALUES(?,?)", player.Player(), WriteJson(row));
  }
  row.is_player = player.Player() == reader.Player() ? "true" : "false";
  return row;
}

void ShowClan(const Clan& clan, GroupLeaderboardRow& row) {
  row.clan_name = clan.name;
  row.clan_emblem_index = clan.info.emblemIndex;
  row.clan_emblem_color = clan.info.emblemColor;
}

}  // namespace Viza
