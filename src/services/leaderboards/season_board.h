#pragma once
#include <optional>
#include <string>
#include <vector>

#include "records/player_history.h"
#include "services/season_standings.h"

namespace Viza {

/// A place in a season's leaderboard. A rival has a name instead of an account.
struct SeasonPlace : SeasonStanding {
  std::string rival;
};

/// The leaderboard of a season's beginners, or of its experts, with the places that its prizes are paid for.
/// As long as there are fewer than a hundred players invented rivals fill it up; each gives way to a person.
class SeasonBoard {
 public:
  /// Whom the reader has met in his games he finds about where he met him.
  SeasonBoard(Database& database, int season, bool isBeginner,
              const std::vector<PlayerData_History>& games = {});

  std::vector<SeasonPlace> Best(int firstPosition, int count) const;
  std::optional<SeasonPlace> Find(std::int64_t player) const;

 private:
  const SeasonStandings m_standings;
  const int m_season;
  const bool m_isBeginner;
  std::vector<SeasonPlace> m_filledUp;  // all of them; empty when there are people enough
};

}  // namespace Viza
