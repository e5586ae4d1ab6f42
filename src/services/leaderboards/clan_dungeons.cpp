#include "services/leaderboards/clan_dungeons.h"

#include "rules/title_data.h"
#include "services/clans/clans.h"
#include "services/functions/mail/mails.h"
#include "services/leaderboards/player_row.h"
#include "services/leaderboards/weekly_dungeons.h"

namespace Viza {

static constexpr std::int64_t kBest = 100;

ClanDungeons::ClanDungeons(Database& database) : m_database(database) {
  m_database.RunScript(
      "CREATE TABLE IF NOT EXISTS clan_dungeons(week TEXT NOT NULL, "
      "clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE, wave INTEGER NOT NULL, "
      "points INTEGER NOT NULL, reached INTEGER NOT NULL, PRIMARY KEY(week, clan)) STRICT, WITHOUT ROWID;"
      "CREATE INDEX IF NOT EXISTS best_clans ON clan_dungeons(week, wave DESC, points DESC, reached);"
      "CREATE TABLE IF NOT EXISTS clan_fighters(player INTEGER NOT NULL REFERENCES players ON DELETE "
      "CASCADE, "
      "week TEXT NOT NULL, clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE, "
      "paid INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(player, week)) STRICT, WITHOUT ROWID;"
      "CREATE INDEX IF NOT EXISTS fighters_of_clan ON clan_fighters(clan)");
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
  // Whoever changes to a better clan before the week is over shares the prize of the one that he began it
  // with.
  call.account.Storage().Run("INSERT INTO clan_fighters VALUES(?,?,?,0) ON CONFLICT DO NOTHING",
                             call.account.Player(), FirstDay(*dungeon), place->clan);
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

void ClanDungeons::PayPrizes(FunctionCall& call) {
  const Dungeon_ClanDungeon* running = TitleData::instance().dungeon().GetOngoingClan();
  const std::string week = running ? FirstDay(*running) : std::string();
  std::vector<int> ranks;
  {
    Rows own = m_database.Query(
        "SELECT (SELECT count(*) FROM clan_dungeons AS other WHERE other.week=own.week AND "
        "(-other.wave, -other.points, other.reached) < (-own.wave, -own.points, own.reached)) "
        "FROM clan_fighters JOIN clan_dungeons AS own USING(week, clan) "
        "WHERE player=? AND week<>? AND NOT paid",
        call.account.Player(), week);
    while (own.Next()) ranks.push_back(static_cast<int>(own.Int(0)) + 1);
  }
  m_database.Run("UPDATE clan_fighters SET paid=1 WHERE player=? AND week<>?", call.account.Player(), week);
  for (const int rank : ranks)
    if (const auto& prize =
            TitleData::instance().leaderboard().GetWeeklyReward(Leaderboard::CLAN_REWARD_ID, rank);
        !prize.empty())
      SendMail(call, MailName::clanDungeon, prize, {std::to_string(rank)});
}

}  // namespace Viza
