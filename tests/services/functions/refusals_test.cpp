#include "services/functions/server_functions_fixture.h"

namespace Viza {

struct BadCall {
  const char* function;
  const char* parameters;
};

/// Calls by a player without money, tickets or progress.
class Refusals : public ServerFunctionsFixture, public ::testing::WithParamInterface<BadCall> {};

TEST_P(Refusals, ChangeNothing) {
  const std::string before = ReadAllData();
  EXPECT_FALSE(TryCall(GetParam().function, GetParam().parameters))
      << GetParam().function << GetParam().parameters;
  EXPECT_EQ(ReadAllData(), before) << GetParam().function << GetParam().parameters;
}

INSTANTIATE_TEST_SUITE_P(
    OfOffers, Refusals,
    ::testing::Values(
        // Too expensive
        BadCall{"buyCoins", R"({"diamonds": 25})"}, BadCall{"buyQuoriChest", R"({"quoriChestId": 1})"},
        BadCall{"buyCardChest", R"({"count": 1})"},
        BadCall{"openGacha", R"({"gachaChestType": "Legendary", "amount": 1, "diamond": 0})"},
        BadCall{"openGacha", R"({"gachaChestType": "Quorin", "amount": 1})"},
        // Invalid, or not available to the player
        BadCall{"buyCoins", R"({"diamonds": 0})"}, BadCall{"buyCoins", R"({"diamonds": -25})"},
        BadCall{"buyQuoriChest", R"({"quoriChestId": 0})"},
        BadCall{"buyQuoriChest", R"({"quoriChestId": -1})"}, BadCall{"buyCardChest", R"({"count": 0})"},
        BadCall{"buyCardChest", R"({"count": -10})"},
        BadCall{"buyDailyDeal", R"({"updatedAt": 0, "dailyDealId": 0})"},
        BadCall{"buyEmoticon", R"({"emoticonType": "emo_1"})"},
        BadCall{"buyEmoticon", R"({"emoticonType": "no such"})"},
        BadCall{"buyExtraDeal", R"({"id": 2, "extraId": ""})"},
        BadCall{"earnFreeDiamondDeal", R"({"updatedAt": "1"})"}, BadCall{"earnSupportDeal", "{}"},
        BadCall{"checkSupportPackageLegend1", "{}"}, BadCall{"forceRefreshEmoticonDeal", "{}"},
        BadCall{"openGacha", R"({"gachaChestType": "None", "amount": 1})"},
        BadCall{"openGacha", R"({"gachaChestType": "Legendary", "amount": 0})"},
        BadCall{"openGacha", R"({"gachaChestType": "Legendary", "amount": 1, "isAdWatched": true})"},
        BadCall{"openGacha", R"({"gachaChestType": "Quorin", "amount": 10, "isAdWatched": true})"},
        BadCall{"activeAdBuff", R"({"type": "None"})"}, BadCall{"buyAdCoins", R"({"index": 1})"},
        BadCall{"purchaseAdProduct", R"({"id": 0})"},
        // Not reached yet, or nonexistent
        BadCall{"renewDailyDealByQuest", "{}"}, BadCall{"completeQuest", R"({"questId": 1})"},
        BadCall{"completeQuest", R"({"questId": 4})"},
        BadCall{"completeAchievement", R"({"achievementType": "WinCount", "step": 0})"},
        BadCall{"questDone", R"({"questFrequencyType": "Daily", "questId": 1})"},
        BadCall{"questDone", R"({"questFrequencyType": "Weekly", "questId": 99})"},
        BadCall{"refreshQuest", R"({"questFrequencyType": "Daily", "questIndex": 5})"},
        BadCall{"completeQuestLargeAdBox", "{}"}, BadCall{"sevenDaysMissionDone", R"({"missionId": 102})"},
        BadCall{"sevenDaysMissionDone", R"({"missionId": 201})"},
        BadCall{"sevenDaysMissionClaimReward", R"({"rewardListItemId": 1})"}));

}  // namespace Viza
