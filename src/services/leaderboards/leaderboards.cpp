#include "services/leaderboards/leaderboards.h"

#include "services/rooms/room_api.h"

namespace Viza {

Leaderboards::Leaderboards(Database& database, const ServedTitleData& titleData, RandomSource& random)
    : m_database(database),
      m_titleData(titleData),
      m_random(random),
      m_league(database),
      m_weeklyDungeons(database),
      m_clanDungeons(database) {
  DailyLeague::EnsureTables(database);
}

void Leaderboards::AddHandlersTo(RoomApi& api) {
  api.AddHandler<GroupLeaderboardInfo::RequestParam, JsonObject>(
      "/getleaderboard", [this](auto& request, std::int64_t now) {
        return request.type == "allocate" ? EnterLeagueAndMailPrizes(request.playfab_id, now)
                                          : GetLeagueRows(request.playfab_id, request.group_key, now);
      });
  const auto addWeeklyHandler = [&](const std::string& path, const auto& board) {
    api.AddHandler<WeeklyDungeonLeaderboardNet::RequestParam, WeeklyDungeonLeaderboardNet>(
        path, [this, &board](auto& request, std::int64_t) -> WeeklyDungeonLeaderboardNet {
          const auto account = FindHumanAccount(m_database, request.playfab_id);
          if (!account) return {};
          return {true, board.GetBestAndOwnRows(*account, request.group_key)};
        });
  };
  addWeeklyHandler("/leaderboard/getweekly", m_weeklyDungeons);
  addWeeklyHandler("/leaderboard/getclan", m_clanDungeons);
}

JsonObject Leaderboards::EnterLeagueAndMailPrizes(const std::string& user, std::int64_t now) {
  auto account = FindHumanAccount(m_database, user);
  if (!account) return {};
  FunctionCall call{*account, m_titleData, m_random, static_cast<std::int32_t>(now)};
  m_weeklyDungeons.MailUnpaidPrizes(call);
  m_clanDungeons.MailUnpaidPrizes(call);
  const PlayerData_Leaderboard league = m_league.EnsureEnteredAndMailPrize(call);
  return std::get<JsonObject>(ToJson(GroupLeaderboardInfo{
      true, {league.group, league.group_id, league.start_time, league.end_time, league.tier, "true"}}));
}

JsonObject Leaderboards::GetLeagueRows(const std::string& user, const std::string& group,
                                       std::int64_t now) const {
  const auto account = FindHumanAccount(m_database, user);
  if (!account) return {};
  return std::get<JsonObject>(
      ToJson(GroupLeaderboardRank{true, m_league.GetPlayersAndRivals(*account, group, now)}));
}

}  // namespace Viza
