#pragma once
#include <optional>
#include <string>
#include <vector>

#include "records/player_history.h"
#include "services/season_standings.h"

namespace Viza {

/// A place in a season's leaderboard. An invented rival has a name instead of an account.
struct SeasonBoardRow : SeasonStanding {
  std::string rivalName;
};

/// The leaderboard of a season's beginners or of its experts, which also determines the prizes. If there are
/// few players, invented rivals are added.
class SeasonBoard {
 public:
  /// `games` is the battle history of the player who views the leaderboard. In the current season, some
  /// rivals get the names of bots from this history.
  SeasonBoard(Database& database, int season, bool isBeginner,
              const std::vector<PlayerData_History>& games = {});

  std::vector<SeasonBoardRow> GetBest(int firstPosition, int count) const;
  std::optional<SeasonBoardRow> Find(std::int64_t player) const;

 private:
  const SeasonStandings m_standings;
  const int m_season;
  const bool m_isForBeginners;
  /// All places; if empty, the places are read from `m_standings`.
  std::vector<SeasonBoardRow> m_rowsWithRivals;
};

}  // namespace Viza
