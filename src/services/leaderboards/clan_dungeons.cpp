#include "services/leaderboards/clan_dungeons.h"

#include "rules/title_data.h"
#include "services/clans/clans.h"
#include "services/leaderboards/player_row.h"
#include "services/leaderboards/weekly_dungeons.h"

namespace Viza {

static constexpr std::int64_t kBest = 100;

ClanDungeons::ClanDungeons(Database& database) : m_database(database) {
  m_database.RunScript(
      "CREATE TABLE IF NOT EXISTS clan_dungeons(week TEXT NOT NULL, "
      "clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE, wave INTEGER NOT NULL, "
      "points INTEGER NOT NULL, reached INTEGER NOT NULL, PRIMARY KEY(week, clan)) STRICT, WITHOUT ROWID;"
      "CREATE INDEX IF NOT EXISTS best_clans ON clan_dungeons(week, wave DESC, points DESC, reached)");
}

/// As for players: the furthest wave decides, then the waves of all games of the week together.
void ClanDungeons::Count(FunctionCall& call, const std::string& dungeonId, int wave) {
  const Dungeon_ClanDungeon* dungeon = TitleData::instance().dungeon().GetOngoingClan();
  const auto place = Clans(call.account.Storage()).PlaceOf(call.account.Player());
  if (!dungeon || dungeon->id != dungeonId || !place) return;
  call.account.Storage().Run(
      "INSERT INTO clan_dungeons VALUES(?1,?2,?3,?3,?4) ON CONFLICT DO UPDATE SET "
      "reached=iif(excluded.wave>wave, excluded.reached, reached), wave=max(wave, excluded.wave), "
      "points=points+excluded.points",
      FirstDay(*dungeon), place->clan, std::int64_t{wave}, std::int64_t{call.now});
}

std::vector<WeeklyDungeonLeaderboardRow> ClanDungeons::Best(const std::string& week) const {
  std::vector<WeeklyDungeonLeaderboardRow> rows;
  Rows best = m_database.Query(
      "SELECT clan, wave, points, reached FROM clan_dungeons WHERE week=? "
      "ORDER BY wave DESC, points DESC, reached LIMIT ?",
      week, kBest);
  while (best.Next()) {
    const auto clan = Clans(m_database).Find(best.Text(0));
    WeeklyDungeonLeaderboardRow row;
    ShowWaves(best, rows.size(), row);
    row.clan_id = clan->id;
    ShowClan(*clan, row);
    rows.push_back(std::move(row));
  }
  return rows;
}

}  // namespace Viza
