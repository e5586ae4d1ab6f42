#include "services/season_standings.h"

namespace Viza {

void SeasonStandings::Enter(int season, std::int64_t player, int trophies) {
  m_database.Run(
      "INSERT INTO standings(season, player, trophies) VALUES(?,?,?) ON CONFLICT DO UPDATE SET "
      "trophies=excluded.trophies",
      season, player, trophies);
}

std::vector<SeasonStanding> SeasonStandings::Best(int season, int below, int firstPosition, int count) const {
  Rows rows = m_database.Query(
      "SELECT trophies, playfab_id, player FROM standings JOIN players ON players.id=player WHERE season=? "
      "AND "
      "trophies<? ORDER BY trophies DESC, player LIMIT ? OFFSET ?",
      season, below, count, firstPosition);
  std::vector<SeasonStanding> standings;
  while (rows.Next())
    standings.push_back({firstPosition + static_cast<int>(standings.size()), static_cast<int>(rows.Int(0)),
                         rows.Text(1), rows.Int(2)});
  return standings;
}

std::optional<SeasonStanding> SeasonStandings::Find(int season, int below, std::int64_t player) const {
  Rows rows = m_database.Query(
      "SELECT (SELECT count(*) FROM standings AS other WHERE other.season=own.season AND other.trophies<?2 "
      "AND (other.trophies, own.player) > (own.trophies, other.player)), trophies, playfab_id "
      "FROM standings AS own JOIN players ON players.id=own.player "
      "WHERE season=?1 AND trophies<?2 AND player=?3",
      season, below, player);
  if (!rows.Next()) return std::nullopt;
  return SeasonStanding{static_cast<int>(rows.Int(0)), static_cast<int>(rows.Int(1)), rows.Text(2), player};
}

}  // namespace Viza
