#include "services/functions/server_functions_fixture.h"

namespace Viza {

struct RefusedCall {
  const char* function;
  const char* parameters;
};

/// Calls by a player without money, tickets or progress.
class Refusals : public ServerFunctionsFixture, public ::testing::WithParamInterface<RefusedCall> {};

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
        RefusedCall{"buyCoins", R"({"diamonds": 25})"},
        RefusedCall{"buyQuoriChest", R"({"quoriChestId": 1})"},
        RefusedCall{"buyCardChest", R"({"count": 1})"},
        RefusedCall{"openGacha", R"({"gachaChestType": "Legendary", "amount": 1, "diamond": 0})"},
        RefusedCall{"openGacha", R"({"gachaChestType": "Quorin", "amount": 1})"},
        // Invalid, or not available to the player
        RefusedCall{"buyCoins", R"({"diamonds": 0})"}, RefusedCall{"buyCoins", R"({"diamonds": -25})"},
        RefusedCall{"buyQuoriChest", R"({"quoriChestId": 0})"},
        RefusedCall{"buyQuoriChest", R"({"quoriChestId": -1})"},
        RefusedCall{"buyCardChest", R"({"count": 0})"}, RefusedCall{"buyCardChest", R"({"count": -10})"},
        RefusedCall{"buyDailyDeal", R"({"updatedAt": 0, "dailyDealId": 0})"},
        RefusedCall{"buyEmoticon", R"({"emoticonType": "emo_1"})"},
        RefusedCall{"buyEmoticon", R"({"emoticonType": "no such"})"},
        RefusedCall{"buyExtraDeal", R"({"id": 2, "extraId": ""})"},
        RefusedCall{"earnFreeDiamondDeal", R"({"updatedAt": "1"})"}, RefusedCall{"earnSupportDeal", "{}"},
        RefusedCall{"checkSupportPackageLegend1", "{}"}, RefusedCall{"forceRefreshEmoticonDeal", "{}"},
        RefusedCall{"openGacha", R"({"gachaChestType": "None", "amount": 1})"},
        RefusedCall{"openGacha", R"({"gachaChestType": "Legendary", "amount": 0})"},
        RefusedCall{"openGacha", R"({"gachaChestType": "Legendary", "amount": 1, "isAdWatched": true})"},
        RefusedCall{"openGacha", R"({"gachaChestType": "Quorin", "amount": 10, "isAdWatched": true})"},
        RefusedCall{"activeAdBuff", R"({"type": "None"})"}, RefusedCall{"buyAdCoins", R"({"index": 1})"},
        RefusedCall{"purchaseAdProduct", R"({"id": 0})"},
        // Not reached yet, or nonexistent
        RefusedCall{"renewDailyDealByQuest", "{}"}, RefusedCall{"completeQuest", R"({"questId": 1})"},
        RefusedCall{"completeQuest", R"({"questId": 4})"},
        RefusedCall{"completeAchievement", R"({"achievementType": "WinCount", "step": 0})"},
        RefusedCall{"questDone", R"({"questFrequencyType": "Daily", "questId": 1})"},
        RefusedCall{"questDone", R"({"questFrequencyType": "Weekly", "questId": 99})"},
        RefusedCall{"refreshQuest", R"({"questFrequencyType": "Daily", "questIndex": 5})"},
        RefusedCall{"completeQuestLargeAdBox", "{}"},
        RefusedCall{"sevenDaysMissionDone", R"({"missionId": 102})"},
        RefusedCall{"sevenDaysMissionDone", R"({"missionId": 201})"},
        RefusedCall{"sevenDaysMissionClaimReward", R"({"rewardListItemId": 1})"}));

}  // namespace Viza
