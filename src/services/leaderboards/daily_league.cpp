#include "services/leaderboards/daily_league.h"

#include <algorithm>

#include "engine/format.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/constants/lobby.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "services/functions/mail/mails.h"
#include "services/leaderboards/country_of_name.h"
#include "services/leaderboards/player_row.h"
#include "services/random_picks.h"
#include "services/service_tables.h"

namespace Viza {

static constexpr int kPlayersPerLeague = 20;
static constexpr int kMaxBoostPercent = 100;

/// Creates the table. Converts the one from before version 1.1, which kept only one day for each player.
void DailyLeague::EnsureTables(Database& database) {
  const bool isOldFormat =
      database.Query("SELECT 1 FROM pragma_table_info('league') WHERE name='day' AND pk=0").Next();
  if (isOldFormat)
    database.RunScript("BEGIN; ALTER TABLE league RENAME TO last_leagues; DROP INDEX league_groups");
  database.EnsureTables(
      "CREATE TABLE IF NOT EXISTS league(player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, "
      "day INTEGER NOT NULL, tier INTEGER NOT NULL, number INTEGER NOT NULL, wins INTEGER NOT NULL, "
      "entered INTEGER NOT NULL, paid INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(player, day)) "
      "STRICT, WITHOUT ROWID;"
      "CREATE INDEX IF NOT EXISTS league_groups ON league(day, tier, number)");
  if (isOldFormat)
    database.RunScript("INSERT INTO league SELECT *, 0 FROM last_leagues; DROP TABLE last_leagues; COMMIT");
}

/// Returns the name of a league. For example, "tr5-19680-2" is the second league of tier 5 on day 19680 since
/// 1970. The list of prizes calls the tier "tr5" too.
static std::string MakeGroupName(int tier, std::int64_t day, std::int64_t number) {
  return Format("tr{0}-{1}-{2}", tier, day, number);
}
struct LeagueGroup {
  int tier = 0;
  long day = 0, number = 0;
};
static LeagueGroup ParseGroupName(const std::string& name) {
  LeagueGroup group;
  std::sscanf(name.c_str(), "tr%d-%ld-%ld", &group.tier, &group.day, &group.number);
  return group;
}

static std::string ToTimeText(std::int64_t unixSeconds) {
  const auto time = static_cast<std::time_t>(unixSeconds);
  std::tm parts{};
  gmtime_r(&time, &parts);
  char text[32];
  std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &parts);
  return text;
}

PlayerData_Leaderboard DailyLeague::EnsureEnteredAndMailPrize(FunctionCall& call) {
  const auto last = call.account.Read<PlayerData_Leaderboard>(PlayerDataKey::leaderboard);
  if (!last.group.empty() && !last.IsEnd()) return last;
  if (!last.group.empty()) {
    MailPrizeAndUpdateBoost(call, last);
    MarkAsPaidAndCleanUpLeague(call.account.PlayerId(), last.group);
  }

  const int trophies = call.account.Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy;
  const int tier = std::clamp(TrophyRule::GetTier(trophies), 1, 18);
  const std::int64_t day = call.now / kSecondsPerDay;
  std::int64_t number = 1;
  {
    Rows newest = m_database.Query(
        "SELECT number, count(*) FROM league WHERE day=? AND tier=? GROUP BY number "
        "ORDER BY number DESC LIMIT 1",
        day, std::int64_t{tier});
    if (newest.Next()) number = newest.Int(0) + (newest.Int(1) >= kPlayersPerLeague ? 1 : 0);
  }
  m_database.Run("INSERT OR REPLACE INTO league VALUES(?,?,?,?,0,?,0)", call.account.PlayerId(), day,
                 std::int64_t{tier}, number, std::int64_t{call.now});
  const std::string group = MakeGroupName(tier, day, number);
  const PlayerData_Leaderboard league{.group = group,
                                      .group_id = group,
                                      .start_time = ToTimeText(day * kSecondsPerDay),
                                      .end_time = ToTimeText((day + 1) * kSecondsPerDay),
                                      .tier = std::to_string(tier)};
  call.account.Write(PlayerDataKey::leaderboard, league);
  return league;
}

/// Marks the player as paid. Deletes the league only when all its players are paid, because each rank depends
/// on the results of all players.
void DailyLeague::MarkAsPaidAndCleanUpLeague(std::int64_t player, const std::string& groupName) {
  const LeagueGroup group = ParseGroupName(groupName);
  const std::int64_t day = group.day, tier = group.tier, number = group.number;
  m_database.Run("UPDATE league SET paid=1 WHERE player=? AND day=?", player, day);
  m_database.Run(
      "DELETE FROM league WHERE day=?1 AND tier=?2 AND number=?3 AND NOT EXISTS"
      "(SELECT 1 FROM league WHERE day=?1 AND tier=?2 AND number=?3 AND NOT paid)",
      day, tier, number);
}

/// Counts a win in the league of the day on which the duel began. If that is today, puts the player into a
/// league first, because the client may not have requested it yet.
void DailyLeague::AddWin(FunctionCall& call, std::int64_t battleStartedAt) {
  const std::int64_t day = battleStartedAt / kSecondsPerDay;
  if (day == call.now / kSecondsPerDay) EnsureEnteredAndMailPrize(call);
  m_database.Run("UPDATE league SET wins=wins+1 WHERE player=? AND day=?", call.account.PlayerId(), day);
}

static void AddRivals(std::vector<GroupLeaderboardRow>& rows, const LeagueGroup& group, std::int64_t now) {
  RandomSource random(static_cast<std::uint32_t>((group.day * 20 + group.tier) * 1'000 + group.number));
  const auto any = [&random](std::size_t count) { return random.Below(static_cast<std::uint32_t>(count)); };
  const std::int64_t secondsPassed =
      std::clamp<std::int64_t>(now - group.day * kSecondsPerDay, 0, kSecondsPerDay);
  const std::vector<std::string> names =
      PickSeveral(random, ServiceTables::Instance().rivalNames, kPlayersPerLeague);
  // Draws numbers for all rivals, even for those that aren't shown. Otherwise, the visible rivals would
  // change when a player joins.
  for (std::size_t i = 0; i < names.size(); ++i) {
    GroupLeaderboardRow rival;
    rival.name = names[i];
    rival.country = ChooseCountry(names[i]);
    rival.purchased = rival.is_player = "false";
    const std::int64_t winsAtNight = std::int64_t{any(12)} * (any(3) + 1) / 3;
    const std::int64_t secondsUntilEntry = any(3'600);
    // The last win comes before midnight, so that the ranks don't change at that moment.
    rival.point = static_cast<int>(
        (winsAtNight * secondsPassed + kSecondsPerDay - 1 - secondsUntilEntry * 24) / kSecondsPerDay);
    rival.registered_time = group.day * kSecondsPerDay + secondsUntilEntry;
    if (i >= rows.size()) rows.push_back(std::move(rival));
  }
}

std::vector<GroupLeaderboardRow> DailyLeague::GetPlayersAndRivals(const Account& player,
                                                                  const std::string& group,
                                                                  std::int64_t now) const {
  const LeagueGroup leagueGroup = ParseGroupName(group);
  std::vector<GroupLeaderboardRow> rows;
  Rows members = m_database.Query(
      "SELECT players.id, wins, entered FROM league JOIN players ON players.id=player "
      "WHERE day=? AND tier=? AND number=?",
      std::int64_t{leagueGroup.day}, std::int64_t{leagueGroup.tier}, std::int64_t{leagueGroup.number});
  while (members.Next()) {
    rows.push_back(GetPlayerRow(Account(m_database, members.Int(0)), player));
    rows.back().point = static_cast<int>(members.Int(1));
    rows.back().registered_time = members.Int(2);
  }
  if (!rows.empty()) AddRivals(rows, leagueGroup, now);
  return rows;
}

/// Updates the percentage that is added to the player's league prizes: a good rank increases it, a bad one
/// reduces it.
static void UpdateLeagueBoost(FunctionCall& call, int rank) {
  auto arena = call.account.Read<PlayerData_BattleArena>(PlayerDataKey::battleArena);
  const auto& steps = Constants::battleArenaBoostAddPerRank;
  const int step = steps[static_cast<std::size_t>(std::clamp(rank, 0, static_cast<int>(steps.size()) - 1))];
  arena.boost_value = std::clamp(arena.GetBoostValue() + step, 0, kMaxBoostPercent);
  arena.max_boost_value = std::max(arena.max_boost_value, arena.boost_value);
  arena.prev_rank = rank;
  arena.updated_at = call.now;
  int* const counts[] = {&arena.rank_1_count, &arena.rank_2_count, &arena.rank_3_count};
  ++*(rank <= 3 ? counts[rank - 1] : &arena.rank_lower_count);
  call.account.Write(PlayerDataKey::battleArena, arena);
}

void DailyLeague::MailPrizeAndUpdateBoost(FunctionCall& call, const PlayerData_Leaderboard& last) {
  const std::vector<GroupLeaderboardRow> rows = GetPlayersAndRivals(call.account, last.group, call.now);
  const auto own = std::ranges::find(rows, "true", &GroupLeaderboardRow::is_player);
  if (own == rows.end() || own->point == 0) return;
  const auto ahead = std::ranges::count_if(rows, [&](const GroupLeaderboardRow& row) {
    return std::pair(-row.point, row.registered_time) < std::pair(-own->point, own->registered_time);
  });
  const int rank = static_cast<int>(ahead) + 1;
  const auto arena = call.account.Read<PlayerData_BattleArena>(PlayerDataKey::battleArena);
  std::vector<MailReward> prize =
      TitleData::instance().leaderboard().GetGroupReward(last.group.substr(0, last.group.find('-')), rank);
  for (MailReward& reward : prize) reward.amount = arena.CalcualteBoostReward(reward.amount);
  if (!prize.empty()) SendMail(call, MailName::league, std::move(prize), {std::to_string(rank)});
  UpdateLeagueBoost(call, rank);
}

}  // namespace Viza
