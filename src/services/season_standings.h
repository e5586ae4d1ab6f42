#pragma once
#include <optional>
#include <string>
#include <vector>

#include "services/database.h"

namespace Viza {

struct SeasonStanding {
  int position = 0;  // from 0
  int trophies = 0;
  std::string playFabId;
  std::int64_t playerId = 0;
};

/// Stores the players' trophies by season. Those of a past season are kept as its result.
class SeasonStandings {
 public:
  explicit SeasonStandings(Database& database) : m_database(database) {}

  void SetTrophies(int season, std::int64_t player, int trophies);

  // Beginners and other players are ranked separately. `isBeginner` selects the ranking.
  std::vector<SeasonStanding> GetBest(int season, bool isBeginner, int firstPosition, int count) const;
  std::optional<SeasonStanding> Find(int season, bool isBeginner, std::int64_t player) const;

 private:
  Database& m_database;
};

}  // namespace Viza
