#include "services/content/moved_steps.h"

#include <gmock/gmock.h>

#include "engine/json.h"
#include "records/player_records.h"
#include "rules/rewards/garage.h"
#include "rules/rewards/reward_type.h"
#include "services/database.h"

namespace Viza {
namespace {

using ::testing::ElementsAre;

/// A player who has taken the steps at 50, 100 and 150 trophies.
class AMovedStepOfTheTrophyRoad : public ::testing::Test {
 protected:
  AMovedStepOfTheTrophyRoad() {
    database.RunScript("CREATE TABLE documents(player INTEGER, key TEXT, value TEXT)");
    database.Run("INSERT INTO documents VALUES(1, 'earned', ?)",
                 WriteJson(PlayerData_Earned{.trophyReward = {50, 100, 150}}));
    for (const int trophy : {50, 100, 150, 200})
      road.push_back({.trophy = trophy, .type = RewardType::Coin, .amount = trophy});
  }
  std::vector<int> Taken() {
    Rows rows = database.Query("SELECT value FROM documents");
    rows.Next();
    return ReadJson<PlayerData_Earned>(rows.Text(0))->trophyReward;
  }
  /// The places of the road that he reads as taken, after another start.
  std::vector<int> TakenOf(const std::vector<GarageTrophyReward>& edited) {
    FollowMovedSteps(database, edited);
    std::vector<int> places;
    for (const GarageTrophyReward& step : edited)
      if (std::ranges::count(Taken(), step.trophy) > 0) places.push_back(step.trophy);
    return places;
  }

  Database database{"", Durability::LosesLastMoments};
  std::vector<GarageTrophyReward> road;
};

TEST_F(AMovedStepOfTheTrophyRoad, StaysTaken) {
  FollowMovedSteps(database, road);
  EXPECT_THAT(Taken(), ElementsAre(50, 100, 150)) << "the first start";

  road[1].trophy = 150;
  road[2].trophy = 175;
  road[3].amount = 1'000;  // in the same edit
  for (int start = 0; start < 2; ++start) {
    FollowMovedSteps(database, road);
    EXPECT_THAT(Taken(), ElementsAre(50, 150, 175));
  }
  const GarageTrophyReward first = road.front();
  road.erase(road.begin());
  EXPECT_THAT(TakenOf(road), ElementsAre(150, 175)) << "one was taken out";
  road.push_back({.trophy = 50, .type = RewardType::Diamond, .amount = 5});
  EXPECT_THAT(TakenOf(road), ElementsAre(150, 175)) << "another one stands there";
  road.back() = first;
  EXPECT_THAT(TakenOf(road), ElementsAre(150, 175, 50)) << "it is back";
}

TEST_F(AMovedStepOfTheTrophyRoad, IsKnownByItsIdWhateverElseIsEdited) {
  FollowMovedSteps(database, road);
  for (const char* id : {"A", "B", "C", "D"}) road[static_cast<std::size_t>(*id - 'A')].id = id;
  EXPECT_THAT(TakenOf(road), ElementsAre(50, 100, 150)) << "an earlier version had none";

  const GarageTrophyReward c = road[2];
  road[0] = {.id = "E", .trophy = 50, .type = RewardType::Diamond, .amount = 5};  // new, in the place of A
  road[1] = {.id = "B", .trophy = 190, .type = RewardType::Diamond, .amount = 7};
  road[3].trophy = 100;  // where B was
  EXPECT_THAT(TakenOf(road), ElementsAre(190, 150));
  road[2] = {.id = "A", .trophy = 120, .type = RewardType::CoopTicket, .amount = 1};  // in the place of C
  EXPECT_THAT(TakenOf(road), ElementsAre(190, 120));
  road.push_back({.trophy = 150, .type = RewardType::Coin, .amount = 1});
  EXPECT_THAT(TakenOf(road), ElementsAre(190, 120)) << "new, where C was";
  road.back() = c;
  road.insert(road.begin(), c);  // a copied row, with its old id
  road.front().trophy = 30;
  EXPECT_THAT(TakenOf(road), ElementsAre(190, 120, 150));
}

TEST_F(AMovedStepOfTheTrophyRoad, IsNotMistakenForAnotherThatStoodThere) {
  const GarageTrophyReward a{.id = "A", .trophy = 50}, b{.id = "B", .trophy = 50};
  EXPECT_THAT(TakenOf({a}), ElementsAre(50));
  EXPECT_THAT(TakenOf({b}), ElementsAre());
  database.Run("UPDATE documents SET value=?", WriteJson(PlayerData_Earned{.trophyReward = {-50, 50}}));
  FollowMovedSteps(database, {});
  for (const auto& back : {b, a}) EXPECT_THAT(TakenOf({back}), ElementsAre(50)) << back.id;
}

}  // namespace
}  // namespace Viza
