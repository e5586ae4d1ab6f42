#include "records/lobby_records.h"
#include "records/player_dungeon.h"
#include "records/player_history.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/tower_records.h"
#include "rules/towers/viza_type.h"
#include "services/functions/server_functions_fixture.h"

namespace Viza {
namespace {

class ProgressFunctions : public ServerFunctionsFixture {
 protected:
  ProgressFunctions() { TryCall("register", R"({"Language":"2"})"); }
  int GetClassLevel(VizaType type) {
    for (const InventoryViza& tower : Read<std::vector<InventoryViza>>("dices"))
      if (tower.VizaType == type) return tower.ClassLevel;
    return 0;
  }
};

TEST_F(ProgressFunctions, AWonDuelIsBoostedOnceWithinAQuarterOfAnHour) {
  PlayerData_History won{.gameId = "kr-1-GB-7", .isWin = true, .wonCoin = 100};
  const auto endDuelSecondsAgo = [&](int seconds) {
    won.endedAt = static_cast<int>(now) - seconds;
    Write(PlayerDataKey::history, std::vector{won});
  };
  const int before = Balance("CO");
  endDuelSecondsAgo(15 * 60 + 1);
  EXPECT_FALSE(TryCall("winnerBoost"));
  endDuelSecondsAgo(15 * 60);
  EXPECT_TRUE(TryCall("winnerBoost")) << GetErrorDetails();
  const int boosted = Balance("CO");
  EXPECT_GT(boosted, before);
  EXPECT_TRUE(TryCall("winnerBoost"))
      << "a repeated call should succeed, because the first reply may be lost";
  EXPECT_EQ(reply.Get<int>("coin"), boosted - before);
  EXPECT_EQ(Balance("CO"), boosted);
  EXPECT_EQ(Read<std::vector<PlayerData_History>>("history").at(0).GetCoinsWithBoost(),
            100 + boosted - before);
}

TEST_F(ProgressFunctions, UpgradesTowersForCardsAndCoins) {
  Call("testGrant",
       WriteJson(MailReward{.type = RewardType::Viza, .amount = 16, .towerType = VizaType::Fire}));
  struct {
    const char *function, *parameters;
    bool isAccepted;
    int classLevel, coins;
  } cases[] = {
      {"upgrade", R"({"VizaType":"Joker"})", false, 1, 1'000},
      {"upgrade", R"({"VizaType":"Wind"})", false, 1, 1'000},  // one card is not enough
      {"upgradeQuick", R"({"towerType":"Fire","addLevel":0})", false, 1, 1'000},
      {"upgradeQuick", R"({"towerType":"Fire","addLevel":-1})", false, 1, 1'000},
      {"upgradeQuick", R"({"towerType":"Fire","addLevel":2000000000})", false, 1, 1'000},
      {"upgrade", R"({"VizaType":"Fire"})", true, 2, 995},
      {"upgradeQuick", R"({"towerType":"Fire","addLevel":2})", true, 4, 925},
      {"upgrade", R"({"VizaType":"Fire"})", false, 4, 925},
      {"upgradeKingTower", R"({"KingTowerType":"Soul"})", false, 4, 925},
  };
  for (const auto& [function, parameters, isAccepted, classLevel, coins] : cases) {
    EXPECT_EQ(TryCall(function, parameters), isAccepted) << function << parameters;
    EXPECT_EQ(GetClassLevel(VizaType::Fire), classLevel) << function << parameters;
    EXPECT_EQ(Balance("CO"), coins) << function << parameters;
  }
  EXPECT_EQ(Read<PlayerGameProgress>("gameProgress").GetProgressValue(ProgressType::UpgradeAnyNormalTower),
            3);
}

TEST_F(ProgressFunctions, UpgradesKingsForPiecesAndCoins) {
  const struct {
    int classLevel, pieces;
    bool isAccepted;
    int coins;
    const char* why;
  } cases[] = {{1, 5, false, 1'000, ": one piece is missing"},
               {1, 6, true, 990, ": just enough pieces"},
               {2, 15, false, 990, ": the earlier pieces are used up"},
               {2, 16, true, 940, ": just enough pieces"},
               {6, 9'999, false, 940, ": not enough coins"},
               {10, 9'999, false, 940, ": this is the highest level"}};
  for (const auto& [classLevel, pieces, isAccepted, coins, why] : cases) {
    Write(PlayerDataKey::kingTowers,
          std::vector<InventoryKingTower>{{{KingTowerType::Iron, classLevel}, pieces}});
    EXPECT_EQ(TryCall("upgradeKingTower", R"({"KingTowerType":"Iron"})"), isAccepted) << classLevel << why;
    EXPECT_EQ(Read<std::vector<InventoryKingTower>>("kingTowers").front().ClassLevel, classLevel + isAccepted)
        << classLevel << why;
    EXPECT_EQ(Balance("CO"), coins) << classLevel << why;
  }
}

TEST_F(ProgressFunctions, EveryStepOfTheTrophyRoadPaysOnce) {
  SetMaxTrophies(300);
  for (const TrophyReward& step : TrophyRule::GetTrophyRewards(TitleData::instance().garage(), 0, 0)) {
    const std::string claim = MakeParameters("trophy", step.trophy);
    EXPECT_EQ(TryCall("earnTrophyReward", claim), step.trophy <= 300) << step.trophy;
    if (step.type == RewardType::KingTower && step.trophy <= 300)
      EXPECT_EQ(reply.Get<std::vector<AddedKingTower>>("kingTowers").size(), 1U);
    const std::string before = ReadAllData();
    EXPECT_FALSE(TryCall("earnTrophyReward", claim));
    EXPECT_EQ(ReadAllData(), before);
  }
  EXPECT_FALSE(TryCall("earnTrophyReward", MakeParameters("trophy", 51)));
}

TEST_F(ProgressFunctions, DungeonsPayEachLevelInOrder) {
  const std::string weekly = TitleData::instance().dungeon().weeklyDungeons.front().id;
  PlayerData_Dungeon dungeon;
  dungeon.completedDungeonLevels = {{"D001", 1}, {"D002", 0}, {"D003", 0}};
  dungeon.completedWeekly = {{weekly, 2}};
  const std::string clan = TitleData::instance().dungeon().clanDungeons.front().id;
  dungeon.completedClan = {{clan, 11}};  // the eleventh completion gives no reward
  dungeon.rewardedWeekly = {{clan, 9}};
  Write("dungeon", dungeon);
  struct {
    std::string claim;
    bool isPaid;
  } cases[] = {
      {R"({"rewardType":"Dungeon","id":"D001","level":1})", false},
      {R"({"rewardType":"Dungeon","id":"D001","level":0})", true},
      {R"({"rewardType":"Dungeon","id":"D001","level":0})", false},
      {R"({"rewardType":"Dungeon","id":"D001","level":1})", true},
      {R"({"rewardType":"Dungeon","id":"D001","level":2})", false},
      {R"({"rewardType":"Dungeon","id":"D004","level":0})", false},
      {R"({"rewardType":"Chapter","id":"CHAP1","level":0})", true},
      {R"({"rewardType":"Chapter","id":"CHAP1","level":0})", false},
      {R"({"rewardType":"Chapter","id":"CHAP2","level":0})", false},
      {R"({"rewardType":"Weekly","id":")" + weekly + "\"}", true},
      {R"({"rewardType":"Weekly","id":")" + weekly + "\"}", true},
      {R"({"rewardType":"Weekly","id":")" + weekly + "\"}", false},
      {R"({"rewardType":"WeeklyFinal","id":")" + weekly + "\"}", false},
      {R"({"rewardType":"Clan","id":")" + clan + "\"}", true},
      {R"({"rewardType":"Clan","id":")" + clan + "\"}", false},
      {R"({"rewardType":"WeeklyFinal","id":")" + clan + "\"}", true},
      {R"({"rewardType":"WeeklyFinal","id":")" + clan + "\"}", false},
  };
  for (const auto& [claim, isPaid] : cases) {
    EXPECT_EQ(TryCall("earnDungeonReward", claim), isPaid) << claim;
    EXPECT_EQ(reply.Get<std::vector<AddedResult>>("addedResults").empty(), !isPaid) << claim;
  }
}

TEST_F(ProgressFunctions, StoresCompletedGuidanceAndOffers) {
  AddProgress(ProgressType::GamePlayed, 3);
  EXPECT_TRUE(TryCall("updateUnsealed", R"({"unsealed":["Quest","Clan","QuorinModeDungeon","Quest"]})"));
  EXPECT_FALSE(TryCall("updateUnsealed", R"({"unsealed":["Everything"]})"));
  EXPECT_TRUE(TryCall("doneGuidance", R"({"done":"First"})"));
  EXPECT_TRUE(TryCall("doneGuidance", R"({"done":"First"})"));
  EXPECT_TRUE(TryCall("doneOffer", R"({"offer":"TierPackage"})"));
  EXPECT_TRUE(TryCall("doneOffer", R"({"offer":"TierPackage"})"));
  const auto guidance = Read<PlayerData_Guidance>("guidance");
  EXPECT_EQ(guidance.unsealed, (std::vector<std::string>{"Quest", "QuorinModeDungeon"}));
  EXPECT_EQ(guidance.done, std::vector<std::string>{"First"});
  EXPECT_EQ(guidance.offered, std::vector<std::string>{"TierPackage"});
}

}  // namespace
}  // namespace Viza
