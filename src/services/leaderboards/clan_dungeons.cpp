#include "services/leaderboards/clan_dungeons.h"

#include "rules/dungeons/dungeon_helper.h"
#include "rules/title_data.h"
#include "services/clans/clans.h"
#include "services/functions/mail/mails.h"
#include "services/leaderboards/player_row.h"
#include "services/leaderboards/weekly_dungeons.h"

namespace Viza {

static constexpr std::int64_t kBest = 100;

/// What a clan has reached outlives it: those who fought for it may come for their prizes later.
ClanDungeons::ClanDungeons(Database& database) : m_database(database) {
  m_database.MakeTables(R"(
CREATE TABLE IF NOT EXISTS clan_weeks(
  week TEXT NOT NULL, clan TEXT NOT NULL, wave INTEGER NOT NULL, points INTEGER NOT NULL,
  reached INTEGER NOT NULL, PRIMARY KEY(week, clan)) STRICT, WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS best_clans_of_week ON clan_weeks(week, wave DESC, points DESC, reached);
CREATE TABLE IF NOT EXISTS clan_week_fighters(
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, week TEXT NOT NULL, clan TEXT NOT NULL,
  paid INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(player, week)) STRICT, WITHOUT ROWID;
)");
  if (!m_database.Query("SELECT 1 FROM sqlite_schema WHERE name='clan_dungeons'").Next()) return;
  m_database.RunScript(  // of earlier versions, of which the first knew no fighters
      "BEGIN; CREATE TABLE IF NOT EXISTS clan_fighters(player, week, clan, paid);"
      "INSERT OR IGNORE INTO clan_weeks SELECT * FROM clan_dungeons; DROP TABLE clan_dungeons;"
      "INSERT OR IGNORE INTO clan_week_fighters SELECT * FROM clan_fighters; DROP TABLE clan_fighters; "
      "COMMIT");
}

/// As for players: the furthest wave decides, then the waves of all games of the week together.
void ClanDungeons::Count(FunctionCall& call, const std::string& dungeonId, int wave) {
  const auto* dungeon = DungeonHelper::GetClanDungeon(TitleData::instance().dungeon(), dungeonId);
  const auto place = Clans(call.account.Storage()).PlaceOf(call.account.Player());
  if (!dungeon || !place) return;
  call.account.Storage().Run(
      "INSERT INTO clan_weeks VALUES(?1,?2,?3,?3,?4) ON CONFLICT DO UPDATE SET "
      "reached=iif(excluded.wave>wave, excluded.reached, reached), wave=max(wave, excluded.wave), "
      "points=points+excluded.points",
      FirstDay(*dungeon), place->clan, std::int64_t{wave}, std::int64_t{call.now});
  // Whoever changes to a better clan before the week is over shares the prize of the one that he began it
  // with, unless that one has ended.
  call.account.Storage().Run(
      "INSERT INTO clan_week_fighters VALUES(?,?,?,0) ON CONFLICT DO UPDATE SET clan=excluded.clan "
      "WHERE clan NOT IN (SELECT id FROM clans)",
      call.account.Player(), FirstDay(*dungeon), place->clan);
}

std::vector<WeeklyDungeonLeaderboardRow> ClanDungeons::Best(const std::string& week) const {
  std::vector<WeeklyDungeonLeaderboardRow> rows;
  Rows best = m_database.Query(
      "SELECT clan, wave, points, reached FROM clan_weeks WHERE week=? AND clan IN (SELECT id FROM clans) "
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
  std::vector<std::pair<std::string, int>> ranks;
  {
    Rows own = m_database.Query(
        "SELECT week, (SELECT count(*) FROM clan_weeks AS other WHERE other.week=own.week AND "
        "other.clan IN (SELECT id FROM clans) AND "
        "(-other.wave, -other.points, other.reached) < (-own.wave, -own.points, own.reached)) "
        "FROM clan_week_fighters JOIN clan_weeks AS own USING(week, clan) "
        "WHERE player=? AND week<>? AND NOT paid",
        call.account.Player(), week);
    while (own.Next()) ranks.emplace_back(own.Text(0), static_cast<int>(own.Int(1)) + 1);
  }
  m_database.Run("UPDATE clan_week_fighters SET paid=1 WHERE player=? AND week<>?", call.account.Player(),
                 week);
  const auto& dungeons = TitleData::instance().dungeon().clanDungeons;
  for (const auto& [ended, rank] : ranks)
    if (const auto& prize = TitleData::instance().leaderboard().GetWeeklyReward(
            PrizesOf(dungeons, ended, Leaderboard::CLAN_REWARD_ID), rank);
        !prize.empty())
      SendMail(call, MailName::clanDungeon, prize, {std::to_string(rank)});
}

}  // namespace Viza
