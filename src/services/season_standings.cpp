#include "services/season_standings.h"

#include <limits>

#include "rules/constants/lobby.h"

namespace Viza {

struct TrophyRange {
  int least, most;
};
static TrophyRange GetTrophyRange(bool isBeginner) {
  constexpr int kMinExpertTrophies = Constants::MAX_BEGINNER_BATTLE_TROPHY;
  return isBeginner ? TrophyRange{std::numeric_limits<int>::min(), kMinExpertTrophies - 1}
                    : TrophyRange{kMinExpertTrophies, std::numeric_limits<int>::max()};
}

void SeasonStandings::SetTrophies(int season, std::int64_t player, int trophies) {
  m_database.Run(
      "INSERT INTO standings(season, player, trophies) VALUES(?,?,?) ON CONFLICT DO UPDATE SET "
      "trophies=excluded.trophies",
      season, player, trophies);
}

std::vector<SeasonStanding> SeasonStandings::GetBest(int season, bool isBeginner, int firstPosition,
                                                     int count) const {
  const TrophyRange range = GetTrophyRange(isBeginner);
  Rows rows = m_database.Query(
      "SELECT trophies, playfab_id, player FROM standings JOIN players ON players.id=player "
      "WHERE season=? AND trophies BETWEEN ? AND ? ORDER BY trophies DESC, player LIMIT ? OFFSET ?",
      season, range.least, range.most, count, firstPosition);
  std::vector<SeasonStanding> standings;
  while (rows.Next())
    standings.push_back({firstPosition + static_cast<int>(standings.size()), static_cast<int>(rows.Int(0)),
                         rows.Text(1), rows.Int(2)});
  return standings;
}

std::optional<SeasonStanding> SeasonStandings::Find(int season, bool isBeginner, std::int64_t player) const {
  const TrophyRange range = GetTrophyRange(isBeginner);
  Rows rows = m_database.Query(
      "SELECT (SELECT count(*) FROM standings AS other WHERE other.season=own.season "
      "AND other.trophies BETWEEN own.trophies AND ?3 "
      "AND (other.trophies, own.player) > (own.trophies, other.player)), trophies, playfab_id "
      "FROM standings AS own JOIN players ON players.id=own.player "
      "WHERE season=?1 AND trophies BETWEEN ?2 AND ?3 AND player=?4",
      season, range.least, range.most, player);
  if (!rows.Next()) return std::nullopt;
  return SeasonStanding{static_cast<int>(rows.Int(0)), static_cast<int>(rows.Int(1)), rows.Text(2), player};
}

}  // namespace Viza
