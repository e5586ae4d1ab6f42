#include "services/content/moved_steps.h"

#include <gmock/gmock.h>

#include "engine/json.h"
#include "records/player_records.h"
#include "rules/rewards/garage.h"
#include "rules/rewards/reward_type.h"
#include "services/database.h"

namespace Viza {
namespace {

TEST(AMovedStepOfTheTrophyRoad, StaysTaken) {
  Database database("", Durability::LosesLastMoments);
  database.RunScript("CREATE TABLE documents(player INTEGER, key TEXT, value TEXT)");
  database.Run("INSERT INTO documents VALUES(1, 'earned', ?)",
               WriteJson(PlayerData_Earned{.trophyReward = {50, 100, 150}}));
  const auto taken = [&] {
    Rows rows = database.Query("SELECT value FROM documents");
    rows.Next();
    return ReadJson<PlayerData_Earned>(rows.Text(0))->trophyReward;
  };
  std::vector<GarageTrophyReward> road;
  for (const int trophy : {50, 100, 150, 200})
    road.push_back({.trophy = trophy, .type = RewardType::Coin, .amount = trophy});
  FollowMovedSteps(database, road);
  EXPECT_THAT(taken(), testing::ElementsAre(50, 100, 150)) << "the first start";

  road[1].trophy = 150;
  road[2].trophy = 175;
  road[3].amount = 1'000;  // in the same edit
  for (int start = 0; start < 2; ++start) {
    FollowMovedSteps(database, road);
    EXPECT_THAT(taken(), testing::ElementsAre(50, 150, 175));
  }
  road.erase(road.begin());
  FollowMovedSteps(database, road);
  EXPECT_THAT(taken(), testing::ElementsAre(50, 150, 175)) << "one was taken out";
}

}  // namespace
}  // namespace Viza
