#include "services/leaderboards/leaderboards.h"

#include "services/leaderboards/player_row.h"
#include "services/rooms/room_api.h"

namespace Viza {

Leaderboards::Leaderboards(Database& database, const ServedTitleData& titleData, RandomSource& chance)
    : m_database(database),
      m_titleData(titleData),
      m_chance(chance),
      m_league(database),
      m_weekly(database),
      m_clans(database) {
  DailyLeague::MakeTables(database);
  CreatePlayerRowCache(database);
}

void Leaderboards::AddTo(RoomApi& api) {
  api.On<GroupLeaderboardInfo::RequestParam, JsonObject>(
      "/getleaderboard", [this](auto& request, std::int64_t now) {
        return request.type == "allocate" ? Allocate(request.playfab_id, now)
                                          : Rank(request.playfab_id, request.group_key, now);
      });
  const auto addWeekly = [&](const std::string& path, const auto& board) {
    api.On<WeeklyDungeonLeaderboardNet::RequestParam, WeeklyDungeonLeaderboardNet>(
        path, [this, &board](auto& request, std::int64_t) -> WeeklyDungeonLeaderboardNet {
          const auto account = FindHuman(m_database, request.playfab_id);
          if (!account) return {};
          return {true, board.Best(*account, request.group_key)};
        });
  };
  addWeekly("/leaderboard/getweekly", m_weekly);
  addWeekly("/leaderboard/getclan", m_clans);
}

JsonObject Leaderboards::Allocate(const std::string& user, std::int64_t now) {
  auto account = FindHuman(m_database, user);
  if (!account) return {};
  FunctionCall call{*account, m_titleData, m_chance, static_cast<std::int32_t>(now)};
  m_weekly.PayPrizes(call);
  m_clans.PayPrizes(call);
  const PlayerData_Leaderboard league = m_league.Allocate(call);
  return std::get<JsonObject>(ToJson(GroupLeaderboardInfo{
      true, {league.group, league.group_id, league.start_time, league.end_time, league.tier, "true"}}));
}

JsonObject Leaderboards::Rank(const std::string& user, const std::string& group, std::int64_t now) const {
  const auto account = FindHuman(m_database, user);
  if (!account) return {};
  return std::get<JsonObject>(ToJson(GroupLeaderboardRank{true, m_league.Players(*account, group, now)}));
}

}  // namespace Viza
