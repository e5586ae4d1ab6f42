#include "services/content/migrate_player_records.h"

#include <gmock/gmock.h>

#include "fixtures/one_world.h"
#include "records/player_history.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/title_data.h"
#include "services/accounts/account.h"

namespace Viza {
namespace {

using ::testing::ElementsAre;

/// Applies changed content to an account, as each start of the server does.
class MigratePlayerRecordsTest : public OneWorld {
 protected:
  MigratePlayerRecordsTest() {
    database.RunScript(
        "CREATE TABLE players(id INTEGER PRIMARY KEY);"
        "CREATE TABLE documents(player INTEGER, key TEXT, value TEXT, UNIQUE(player, key));"
        "INSERT INTO players VALUES(1)");
  }
  using Steps = std::vector<std::pair<std::string, int>>;  // the steps' ids and trophies
  void MigrateWithSteps(const Steps& steps, const std::vector<RarityCount>& guarantees = {}) {
    Garage garage;
    for (const auto& [id, trophy] : steps) garage.trophyRewards.push_back({.id = id, .trophy = trophy});
    TitleData::instance().Deserialize({{std::string(TitleDataKey::Garage), WriteJson(garage)},
                                       {std::string(TitleDataKey::Gacha),
                                        WriteJson(TitleData_Gacha{.platinum = {.guarantees = guarantees}})}});
    MigratePlayerRecords(database);
  }
  /// Applies this trophy road, as a start of the server does. Returns the trophies of the steps that the game
  /// then shows as claimed.
  std::vector<int> MigrateAndGetClaimedTrophies(const Steps& road) {
    MigrateWithSteps(road);
    return account.Read<PlayerData_Earned>(PlayerDataKey::earned).trophyReward;
  }

  Database database{"", Durability::LosesLastMoments};
  Account account{database, 1};
};

TEST_F(MigratePlayerRecordsTest, TrophyRoadStepsAreIdentifiedById) {
  account.Write(PlayerDataKey::earned, PlayerData_Earned());
  account.Write(kClaimedStepsKey, ClaimedSteps{{"A", 50}, {"B", 100}});
  EXPECT_THAT(MigrateAndGetClaimedTrophies({{"A", 50}, {"B", 100}, {"C", 150}}), ElementsAre(50, 100));
  EXPECT_THAT(MigrateAndGetClaimedTrophies({{"B", 50}, {"A", 100}}), ElementsAre(50, 100));
  EXPECT_EQ(account.Read<ClaimedSteps>(kClaimedStepsKey), (ClaimedSteps{{"A", 100}, {"B", 50}}))
      << "the new trophies of the steps should be stored";
  EXPECT_THAT(MigrateAndGetClaimedTrophies({{"C", 50}, {"A", 100}, {"B", 190}}), ElementsAre(100, 190))
      << "steps A and B have moved";
  EXPECT_THAT(MigrateAndGetClaimedTrophies({{"D", 100}, {"B", 190}}), ElementsAre(190))
      << "step D is new, although it has the trophies of the old step A";
  EXPECT_THAT(MigrateAndGetClaimedTrophies({{"C", 50}}), ElementsAre());
  EXPECT_THAT(MigrateAndGetClaimedTrophies({{"A", 70}, {"C", 50}}), ElementsAre(70)) << "step A is back";
}

TEST_F(MigratePlayerRecordsTest, StepsOfEarlierVersionsAreFoundByTrophies) {
  const PlayerData_Earned earned{.trophyReward = {100, -50, 150}};
  account.Write(PlayerDataKey::earned, earned);
  EXPECT_THAT(MigrateAndGetClaimedTrophies({{"A", 50}, {"B", 100}, {"C", 150}}), ElementsAre(100, 150))
      << "the steps should be found by their current trophies";

  account.Remove(kClaimedStepsKey);
  account.Write(PlayerDataKey::earned, earned);
  database.RunScript("CREATE TABLE trophy_road(one INTEGER PRIMARY KEY, steps TEXT NOT NULL) STRICT");
  database.Run("INSERT INTO trophy_road VALUES(1, ?)",
               R"([{"id":"A","trophy":100},{"trophy":150},{"id":"gone","trophy":-50}])");
  EXPECT_THAT(MigrateAndGetClaimedTrophies({{"A", 50}, {"B", 100}, {"C", 150}}), ElementsAre(50, 150))
      << "the steps should be found by their earlier trophies";
  EXPECT_THAT(MigrateAndGetClaimedTrophies({{"gone", 60}, {"B", 100}}), ElementsAre(60));
}

TEST_F(MigratePlayerRecordsTest, GachaCountsAreConvertedToRarities) {
  account.Write(PlayerDataKey::earned, PlayerData_Earned());
  account.Write(PlayerDataKey::gacha, PlayerData_Gacha{.platinum = {.guarantees = {4, 29}}});
  for (int start = 0; start < 2; ++start) {
    MigrateWithSteps({}, {{Rarity::Legend, 30}, {Rarity::Epic, 5}});
    const auto counters = account.Read<PlayerData_Gacha>(PlayerDataKey::gacha).platinum.guarantees;
    EXPECT_THAT(counters, ElementsAre(0, 0, 29, 4, 0));
  }
}

TEST_F(MigratePlayerRecordsTest, GachaCountsSurviveANewNumberOfRarities) {
  const std::vector<int> counters{0, 0, 29, 4, 0, 7};
  account.Write(PlayerDataKey::earned, PlayerData_Earned());
  account.Write(PlayerDataKey::gacha, PlayerData_Gacha{.platinum = {.guarantees = counters}});
  MigrateWithSteps({}, {{Rarity::Legend, 30}, {Rarity::Epic, 5}});
  EXPECT_EQ(account.Read<PlayerData_Gacha>(PlayerDataKey::gacha).platinum.guarantees, counters);
}

TEST_F(MigratePlayerRecordsTest, TheLastBoostIsAddedToTheBattleLog) {
  account.Write(PlayerDataKey::earned, PlayerData_Earned());
  account.Write(PlayerDataKey::history, std::vector<PlayerData_History>{{.gameId = "A", .wonCoin = 100},
                                                                        {.gameId = "B", .wonCoin = 100}});
  account.WriteText(".last_boost",
                    R"({"gameId":"B","won":{"coin":150,"boostFactor":2.5,"winnerBoostSlots":[1.5,2.5]}})");
  for (int start = 0; start < 2; ++start) {
    MigrateWithSteps({});
    const auto games = account.Read<std::vector<PlayerData_History>>(PlayerDataKey::history);
    EXPECT_EQ(games.at(0).GetCoinsWithBoost(), 100);
    EXPECT_EQ(games.at(1).GetCoinsWithBoost(), 250);
  }
}

}  // namespace
}  // namespace Viza
