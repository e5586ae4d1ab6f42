#include "records/deals.h"
#include "records/quests.h"
#include "records/quests/new_quest_helper.h"
#include "records/quests/quest_helper.h"
#include "rules/battles/result_values.h"
#include "rules/quests/quest_bundle.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"
#include "services/functions/quests/read_records.h"
#include "services/functions/server_functions_fixture.h"

namespace Viza {
namespace {

constexpr BossType kKilledBoss = BossType::Snake;

/// Does everything that quests ask for.
class QuestCompletenessTest : public ServerFunctionsFixture {
 protected:
  void ExpectCall(const std::string& function, const std::string& parameters = "{}") {
    EXPECT_TRUE(TryCall(function, parameters)) << function << ": " << GetErrorDetails();
  }

  void PlayEachMode() {
    RoomTable reported{{"wave", 30}, {"winnerHP", 3}, {"loserHP", 3}};
    using namespace ResultValues;
    for (const auto* count :
         {&MonsterKills, &BossKills, &SkillUses, &Merges, &Dot7Summons, &Summons, &ResultValues::PowerUps})
      count->Of(ResultSide::Winner).Set(reported, 1);
    BossKillsByName.Of(ResultSide::Winner).Set(reported, {{std::string(NameOf(kKilledBoss)), 1}});
    const std::string user = SignIn("one").PlayFabId;
    const std::string weekly = TitleData::instance().dungeon().GetOngoingWeekly()->id;
    for (const std::string& mode : {std::string("GB"), std::string("GM"), std::string("GC"),
                                    std::string("GDD001_0"), "GD" + weekly + "_0"})
      EndGame(user, mode, 900, reported);
  }
  void UseTheShop() {
    const int offersFrom = Call("checkDailyDeal").Get<PlayerData_DailyDeal>("dailyDeal").updatedAt;
    ExpectCall("buyDailyDeal", MakeParameters("updatedAt", offersFrom, R"("dailyDealId":1,)"));
    ExpectCall("renewDailyDeal");
    ExpectCall("buyCardChest", R"({"count":10})");
    ExpectCall("openGacha", R"({"gachaChestType":"Legendary","amount":10,"diamond":1})");
    ExpectCall("activeAdBuff", R"({"type":"BattleCoinBonus"})");
  }
  /// Gets a tower of each rarity and a king, and upgrades one of the towers and the king.
  void CollectAndUpgrade() {
    for (const VizaType tower : {VizaType::Fire, VizaType::Arrow, VizaType::Switch, VizaType::Rebuilder})
      Call("testGrant", WriteJson(MailReward{.type = RewardType::Viza, .amount = 100, .towerType = tower}));
    Call("testGrant",
         WriteJson(
             MailReward{.type = RewardType::KingTower, .amount = 100, .kingTowerType = KingTowerType::Iron}));
    ExpectCall("upgrade", R"({"VizaType":"Fire"})");
    ExpectCall("upgradeKingTower", R"({"KingTowerType":"Iron"})");
  }
  void CompleteADailyQuest() {
    auto set = Call("checkQuestDaily").Get<QuestSet>("questDaily");
    set.quests[0].maxValue = 0;
    Write(".quest_daily", set);
    ExpectCall("questDone", MakeParameters("questId", set.quests[0].id, R"("questFrequencyType":"Daily",)"));
  }
};

/// A quest that nothing counts could never be completed.
TEST_F(QuestCompletenessTest, EachKindOfQuestIsCounted) {
  Call("register");
  for (const RewardType currency : {RewardType::Coin, RewardType::Diamond, RewardType::CoopTicket})
    GrantReward(currency, 100'000);
  SetMaxTrophies(9'000);
  PlayEachMode();
  UseTheShop();
  CollectAndUpgrade();
  CompleteADailyQuest();

  const PlayerDataRecords player{.player = Read<PlayerData_Player>("player"),
                                 .normalTowers = Read<std::vector<InventoryViza>>("dices"),
                                 .gameProgress = Read<PlayerGameProgress>("gameProgress"),
                                 .dungeon = Read<PlayerData_Dungeon>("dungeon")};
  const std::string hint =
      " can't be completed, because nothing counts the progress. Count it on the server with AddProgress. If "
      "something does, let this test do what the quest asks for.";
  for (const auto& [type, name] : kValues<NewQuestType>)
    if (type != NewQuestType::None)
      EXPECT_GT(NewQuestHelper::GetQuestProgress({.type = std::string(name)}, player.gameProgress), 0)
          << "A daily or weekly quest of type " << name << hint;
  for (const auto& [type, name] : kValues<QuestType>)
    if (type != QuestType::None && type != QuestType::All)
      EXPECT_GT(QuestHelper::GetQuestProgress({}, {.type = type, .targetId = static_cast<int>(kKilledBoss)},
                                              GetQuestFacts(player)),
                0)
          << "A main quest of type " << name << hint;
}

}  // namespace
}  // namespace Viza
