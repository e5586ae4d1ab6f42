#include "services/content/moved_steps.h"

#include <cstdlib>
#include <map>

#include "engine/json.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/rewards/garage.h"
#include "services/database.h"

namespace Viza {

using Road = std::vector<GarageTrophyReward>;

static constexpr int kSurest = 8;

/// How sure it is that both are one step; 0: they are two. Ids tell it; where one has none, what else is
/// alike. One that was gone comes back by its id, or as it was.
static int LikenessOf(const GarageTrophyReward& before, const GarageTrophyReward& now) {
  GarageTrophyReward there = before;
  there.id = now.id;
  there.trophy = now.trophy;
  const bool givesTheSame = there == now, standsThere = std::abs(before.trophy) == now.trophy;
  if (!before.id.empty() && !now.id.empty())
    return before.id == now.id ? 5 + 2 * givesTheSame + standsThere : 0;  // a copied row may have kept its id
  if (before.trophy < 0) return givesTheSame && standsThere ? 2 : 0;
  return givesTheSame ? 3 + standsThere : standsThere;
}

/// From where to where the known steps have moved, by their trophies. Those that are gone are kept at the end
/// of `road`, below 0: who has taken them hasn't taken what stands in their place.
static std::map<int, int> FindMoved(Road before, Road& road) {
  std::map<int, int> moved;
  Road added = road;
  for (int likeness = kSurest; likeness > 0; --likeness)
    std::erase_if(before, [&](const GarageTrophyReward& step) {
      const auto same =
          std::ranges::find_if(added, [&](const auto& each) { return LikenessOf(step, each) == likeness; });
      if (same == added.end()) return false;
      moved[step.trophy] = same->trophy;
      added.erase(same);
      return true;
    });
  for (GarageTrophyReward& gone : before) {
    int place = -std::abs(gone.trophy);
    while (std::ranges::count(road, place, &GarageTrophyReward::trophy) > 0) --place;
    moved[gone.trophy] = place;
    gone.trophy = place;
    road.push_back(std::move(gone));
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

void FollowMovedSteps(Database& database, const Road& served) {
  database.MakeTables(
      "CREATE TABLE IF NOT EXISTS trophy_road(one INTEGER PRIMARY KEY, steps TEXT NOT NULL) STRICT");
  Rows rows = database.Query("SELECT steps FROM trophy_road");
  const std::string known = rows.Next() ? rows.Text(0) : "[]";
  Road road = served;
  const auto moved = FindMoved(ReadJson<Road>(known).value_or(Road()), road);
  const std::string text = WriteJson(road);
  if (known == text) return;
  Savepoint change(database);
  Move(database, moved);
  database.Run("INSERT OR REPLACE INTO trophy_road VALUES(1, ?)", text);
  change.Keep();
}

}  // namespace Viza
