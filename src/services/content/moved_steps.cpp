#include "services/content/moved_steps.h"

#include "engine/json.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/rewards/garage.h"
#include "services/database.h"

namespace Viza {

using Road = std::vector<GarageTrophyReward>;

static bool GiveTheSame(const Road& before, const Road& road) {
  return std::ranges::equal(before, road, [](GarageTrophyReward one, const GarageTrophyReward& other) {
    one.trophy = other.trophy;
    return WriteJson(one) == WriteJson(other);
  });
}

static void Move(Database& database, const std::map<int, int>& steps) {
  std::map<std::int64_t, PlayerData_Earned> players;
  Rows rows = database.Query("SELECT player, value FROM documents WHERE key=?", PlayerDataKey::earned);
  while (rows.Next())
    if (auto earned = ReadJson<PlayerData_Earned>(rows.Text(1)); earned && !earned->trophyReward.empty())
      players.emplace(rows.Int(0), std::move(*earned));
  for (auto& [player, earned] : players) {
    for (int& trophy : earned.trophyReward)
      if (const auto step = steps.find(trophy); step != steps.end()) trophy = step->second;
    database.Run("UPDATE documents SET value=? WHERE player=? AND key=?", WriteJson(earned), player,
                 PlayerDataKey::earned);
  }
}

void FollowMovedSteps(Database& database, const Road& road) {
  database.MakeTables(
      "CREATE TABLE IF NOT EXISTS trophy_road(one INTEGER PRIMARY KEY, steps TEXT NOT NULL) STRICT");
  Rows rows = database.Query("SELECT steps FROM trophy_road");
  const std::string text = WriteJson(road), known = rows.Next() ? rows.Text(0) : "[]";
  if (known == text) return;
  const Road before = ReadJson<Road>(known).value_or(Road());
  database.Run("BEGIN IMMEDIATE");
  if (GiveTheSame(before, road)) {
    std::map<int, int> steps;
    for (std::size_t i = 0; i < road.size(); ++i) steps[before[i].trophy] = road[i].trophy;
    Move(database, steps);
  }
  database.Run("INSERT OR REPLACE INTO trophy_road VALUES(1, ?)", text);
  database.Run("COMMIT");
}

}  // namespace Viza
