#include "services/leaderboards/clan_dungeons.h"

#include "rules/dungeons/dungeon_helper.h"
#include "rules/title_data.h"
#include "services/clans/clans.h"
#include "services/functions/mail/mails.h"
#include "services/leaderboards/player_row.h"
#include "services/served_title_data.h"

namespace Viza {

/// Creates the tables. The results of a deleted clan stay, because its players may collect their prizes
/// later.
ClanDungeons::ClanDungeons(Database& database)
    : m_database(database), m_ranking(database, "clan_weeks", "clan", "clan IN (SELECT id FROM clans)") {
  m_database.EnsureTables(R"(
CREATE TABLE IF NOT EXISTS clan_weeks(
  week TEXT NOT NULL, clan TEXT NOT NULL, wave INTEGER NOT NULL, points INTEGER NOT NULL,
  reached INTEGER NOT NULL, PRIMARY KEY(week, clan)) STRICT, WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS best_clans_of_week ON clan_weeks(week, wave DESC, points DESC, reached);
CREATE TABLE IF NOT EXISTS clan_week_fighters(
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, week TEXT NOT NULL, clan TEXT NOT NULL,
  paid INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(player, week)) STRICT, WITHOUT ROWID;
)");
}

void ClanDungeons::AddResult(FunctionCall& call, const std::string& dungeonId, int wave, bool isCleared) {
  const auto* dungeon = DungeonHelper::GetClanDungeon(TitleData::instance().dungeon(), dungeonId);
  const auto membership = Clans(call.account.GetDatabase()).FindMembership(call.account.PlayerId());
  if (!dungeon || !membership) return;
  call.account.GetDatabase().Run(
      "INSERT INTO clan_weeks VALUES(?,?,?,?,?) ON CONFLICT DO UPDATE SET "
      "reached=iif(excluded.wave>wave, excluded.reached, reached), wave=max(wave, excluded.wave), "
      "points=points+excluded.points",
      StartDateKey(*dungeon), membership->clan, std::int64_t{isCleared ? wave + 1 : wave}, std::int64_t{wave},
      std::int64_t{call.now});
  // The player gets the prize of the clan for which they first played in this week. If that clan has been
  // deleted, their current clan replaces it.
  call.account.GetDatabase().Run(
      "INSERT INTO clan_week_fighters VALUES(?,?,?,0) ON CONFLICT DO UPDATE SET clan=excluded.clan "
      "WHERE clan NOT IN (SELECT id FROM clans)",
      call.account.PlayerId(), StartDateKey(*dungeon), membership->clan);
}

std::vector<WeeklyDungeonLeaderboardRow> ClanDungeons::GetBestAndOwnRows(const Account& reader,
                                                                         const std::string& week) const {
  std::vector<WeeklyDungeonLeaderboardRow> rows;
  const auto own = Clans(m_database).FindMembership(reader.PlayerId());
  Rows best = m_ranking.GetBestAndOwnRows(week, own ? own->clan : "");
  while (best.Next()) {
    const auto clan = Clans(m_database).Find(best.Text(0));
    WeeklyDungeonLeaderboardRow row;
    DungeonRanking::FillRow(best, row);
    row.clan_id = clan->id;
    SetClanFields(*clan, row);
    rows.push_back(std::move(row));
  }
  return rows;
}

void ClanDungeons::MailUnpaidPrizes(FunctionCall& call) {
  const Dungeon_ClanDungeon* running = TitleData::instance().dungeon().GetOngoingClan();
  const std::string week = running ? StartDateKey(*running) : std::string();
  const std::int64_t player = call.account.PlayerId();
  // Weeks, each with the clan for which the player has fought
  std::vector<std::pair<std::string, std::string>> ended;
  for (Rows own = m_database.Query(
           "SELECT week, clan FROM clan_week_fighters WHERE player=? AND week<>? AND NOT paid", player, week);
       own.Next();)
    ended.emplace_back(own.Text(0), own.Text(1));
  m_database.Run("UPDATE clan_week_fighters SET paid=1 WHERE player=? AND week<>? AND NOT paid", player,
                 week);
  for (const auto& [past, clan] : ended) {
    const int rank = m_ranking.GetRank(past, clan);
    const std::string* group = call.titleData.begunContent.clanPrizes.Find(past);
    if (const auto& prize = TitleData::instance().leaderboard().GetWeeklyReward(
            group ? *group : Leaderboard::CLAN_REWARD_ID, rank);
        !prize.empty())
      SendMail(call, MailName::clanDungeon, prize, {std::to_string(rank)});
  }
}

}  // namespace Viza
