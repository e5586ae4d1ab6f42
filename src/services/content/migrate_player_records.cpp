#include "services/content/migrate_player_records.h"

#include <algorithm>
#include <cstdlib>

#include "records/lobby_records.h"
#include "records/player_history.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/title_data.h"
#include "services/accounts/account.h"

namespace Viza {

using TrophySteps = std::vector<GarageTrophyReward>;

static void UpdateClaimedSteps(Account& account, const TrophySteps& road) {
  const auto before = account.Read<ClaimedSteps>(kClaimedStepsKey);
  ClaimedSteps steps = before;
  std::vector<int> trophies;
  for (const GarageTrophyReward& step : road)
    if (int* trophy = steps.Find(step.id)) trophies.push_back(*trophy = step.trophy);
  auto earned = account.Read<PlayerData_Earned>(PlayerDataKey::earned);
  if (steps == before && trophies == earned.trophyReward) return;
  earned.trophyReward = std::move(trophies);
  account.Write(PlayerDataKey::earned, earned);
  account.Write(kClaimedStepsKey, steps);
}

/// For data from before version 1.1: returns the trophy road that was stored then, and deletes it. Steps that
/// were removed from the road have negative trophies.
static TrophySteps TakeSavedTrophyRoad(Database& database) {
  database.RunScript("CREATE TABLE IF NOT EXISTS trophy_road(steps)");
  TrophySteps road;
  if (Rows rows = database.Query("SELECT steps FROM trophy_road"); rows.Next())
    FillFromJson(road, rows.Text(0));
  database.RunScript("DROP TABLE trophy_road");
  std::erase_if(road, [](const GarageTrophyReward& step) { return step.id.empty(); });
  return road;
}

/// For accounts from before version 1.1, which stored the trophies of claimed steps, but not their ids.
static void MigrateClaimedSteps(Account& account, const TrophySteps& road) {
  if (account.ReadText(kClaimedStepsKey)) return;
  ClaimedSteps steps;
  for (const int trophy : account.Read<PlayerData_Earned>(PlayerDataKey::earned).trophyReward)
    if (const auto step = std::ranges::find(road, trophy, &GarageTrophyReward::trophy); step != road.end())
      steps[step->id] = std::abs(trophy);
  account.Write(kClaimedStepsKey, steps);
}

/// For accounts from before version 1.1, which stored one counter for each guarantee of a gacha, not for each
/// rarity. Their lists have fewer than `kMinConvertedSize` counters.
static void MigrateGachaCounters(Account& account) {
  constexpr std::size_t kMinConvertedSize = 5;
  auto player = account.Read<PlayerData_Gacha>(PlayerDataKey::gacha);
  const TitleData_Gacha& title = TitleData::instance().gacha();
  for (const auto& [playerGacha, gacha] : {std::pair(&player.quorin, &title.quorin),
                                           {&player.platinum, &title.platinum},
                                           {&player.legendary, &title.legendary}}) {
    if (playerGacha->guarantees.size() >= kMinConvertedSize) return;
    const auto oldCounters = std::exchange(playerGacha->guarantees, std::vector<int>(kValues<Rarity>.size()));
    for (std::size_t i = 0; i < std::min(oldCounters.size(), gacha->guarantees.size()); ++i)
      playerGacha->guarantees.at(static_cast<std::size_t>(gacha->guarantees[i].rarity)) = oldCounters[i];
  }
  account.Write(PlayerDataKey::gacha, player);
}

/// For accounts from before version 1.1, which stored the last use of the wheel in a record of its own. Adds
/// it to the battle log.
static void MigrateLastBoost(Account& account) {
  constexpr std::string_view kLastBoostKey = ".last_boost";
  const auto boost = account.Read<JsonObject>(kLastBoostKey);
  if (boost.members.empty()) return;
  account.Update<std::vector<PlayerData_History>>(PlayerDataKey::history, [&](auto& games) {
    const auto game = std::ranges::find(games, boost.Get<std::string>("gameId"), &PlayerData_History::gameId);
    if (game != games.end())
      game->boostFactor = boost.Get<JsonObject>("won").Get<std::optional<float>>("boostFactor");
  });
  account.Remove(kLastBoostKey);
}

void MigratePlayerRecords(Database& database) {
  Savepoint change(database);
  const TrophySteps& currentSteps = TitleData::instance().garage().trophyRewards;
  TrophySteps knownSteps = TakeSavedTrophyRoad(database);
  knownSteps.insert(knownSteps.end(), currentSteps.begin(), currentSteps.end());
  Rows players =
      database.Query("SELECT id FROM players WHERE EXISTS(SELECT 1 FROM documents WHERE player=id AND key=?)",
                     PlayerDataKey::earned);
  while (players.Next()) {
    Account account(database, players.Int(0));
    MigrateClaimedSteps(account, knownSteps);
    MigrateGachaCounters(account);
    MigrateLastBoost(account);
    UpdateClaimedSteps(account, currentSteps);
  }
  change.Commit();
}

}  // namespace Viza
