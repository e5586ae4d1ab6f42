#include "services/content/follow_content.h"

#include <algorithm>
#include <cstdlib>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/title_data.h"
#include "services/accounts/account.h"
#include "services/functions/shop/open_gacha.h"

namespace Viza {

using Road = std::vector<GarageTrophyReward>;

static void FollowRoad(Account& account, const Road& road) {
  const auto before = account.Read<TakenSteps>(kTakenSteps);
  TakenSteps steps = before;
  std::vector<int> trophies;
  for (const GarageTrophyReward& step : road)
    if (int* trophy = steps.Find(step.id)) trophies.push_back(*trophy = step.trophy);
  auto earned = account.Read<PlayerData_Earned>(PlayerDataKey::earned);
  if (steps == before && trophies == earned.trophyReward) return;
  earned.trophyReward = std::move(trophies);
  account.Write(PlayerDataKey::earned, earned);
  account.Write(kTakenSteps, steps);
}

static void FollowGuarantees(Account& account) {
  const PlayerData_Gacha gacha = ReadGacha(account);
  if (WriteJson(gacha) != account.ReadText(PlayerDataKey::gacha)) WriteGacha(account, gacha);
}

// ---- Accounts of earlier versions, which knew all that only by its place

/// The road at their last start, with the steps that were gone below 0; without one, that of today.
static Road TakeEarlierRoad(Database& database) {
  database.RunScript("CREATE TABLE IF NOT EXISTS trophy_road(steps)");
  Road road;
  if (Rows rows = database.Query("SELECT steps FROM trophy_road"); rows.Next())
    FillFromJson(road, rows.Text(0));
  database.RunScript("DROP TABLE trophy_road");
  std::erase_if(road, [](const GarageTrophyReward& step) { return step.id.empty(); });
  std::ranges::copy(TitleData::instance().garage().trophyRewards, std::back_inserter(road));
  return road;
}

static void NameWhatIsKnown(Account& account, const Road& road) {
  if (!account.ReadText(kTakenSteps)) {
    TakenSteps steps;
    for (const int trophy : account.Read<PlayerData_Earned>(PlayerDataKey::earned).trophyReward)
      if (const auto step = std::ranges::find(road, trophy, &GarageTrophyReward::trophy); step != road.end())
        steps[step->id] = std::abs(trophy);
    account.Write(kTakenSteps, steps);
  }
  if (!account.ReadText(kCountedOpenings))
    WriteGacha(account, account.Read<PlayerData_Gacha>(PlayerDataKey::gacha));
}

void FollowContent(Database& database) {
  Savepoint change(database);
  const Road earlier = TakeEarlierRoad(database);
  Rows players =
      database.Query("SELECT id FROM players WHERE EXISTS(SELECT 1 FROM documents WHERE player=id AND key=?)",
                     PlayerDataKey::earned);
  while (players.Next()) {
    Account account(database, players.Int(0));
    NameWhatIsKnown(account, earlier);
    FollowRoad(account, TitleData::instance().garage().trophyRewards);
    FollowGuarantees(account);
  }
  change.Keep();
}

}  // namespace Viza
