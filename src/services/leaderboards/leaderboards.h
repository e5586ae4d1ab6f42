#pragma once
#include <string>
#include <vector>

#include "services/leaderboards/clan_dungeons.h"
#include "services/leaderboards/daily_league.h"
#include "services/leaderboards/weekly_dungeons.h"

namespace Viza {

class RoomApi;

/// Replies to requests for the leaderboards of the daily league, the weekly dungeons and the clan dungeons.
class Leaderboards {
 public:
  Leaderboards(Database& database, const ServedTitleData& titleData, RandomSource& random);
  void AddHandlersTo(RoomApi& api);

 private:
  JsonObject EnterLeagueAndMailPrizes(const std::string& user, std::int64_t now);
  JsonObject GetLeagueRows(const std::string& user, const std::string& group, std::int64_t now) const;

  Database& m_database;
  const ServedTitleData& m_titleData;
  RandomSource& m_random;
  DailyLeague m_league;
  WeeklyDungeons m_weeklyDungeons;
  ClanDungeons m_clanDungeons;
};

}  // namespace Viza
