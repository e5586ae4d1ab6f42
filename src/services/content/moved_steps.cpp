#include "services/content/moved_steps.h"

#include "engine/json.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/rewards/garage.h"
#include "services/database.h"

namespace Viza {

using Road = std::vector<GarageTrophyReward>;

/// From where to where, by their trophies: a step that stands no longer where it was, and gives the same as
/// one that is new at its place.
static std::map<int, int> FindMoved(const Road& before, const Road& road) {
  const auto isIn = [](const Road& steps, const GarageTrophyReward& step) {
    return std::ranges::any_of(steps, [&](const auto& each) { return WriteJson(each) == WriteJson(step); });
  };
  Road added;
  std::ranges::copy_if(road, std::back_inserter(added),
                       [&](const auto& step) { return !isIn(before, step); });
  std::map<int, int> moved;
  for (const GarageTrophyReward& step : before) {
    if (isIn(road, step)) continue;
    const auto place = std::ranges::find_if(added, [&](GarageTrophyReward other) {
      other.trophy = step.trophy;
      return WriteJson(other) == WriteJson(step);
    });
    if (place == added.end()) continue;
    moved[step.trophy] = place->trophy;
    added.erase(place);
  }
  return moved;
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
  Savepoint change(database);
  if (const auto moved = FindMoved(before, road); !moved.empty()) Move(database, moved);
  database.Run("INSERT OR REPLACE INTO trophy_road VALUES(1, ?)", text);
  change.Keep();
}

}  // namespace Viza
