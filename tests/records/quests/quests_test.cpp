#include <set>

#include "fixtures/one_world.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "records/quests/new_quest_helper.h"
#include "records/quests/quest_helper.h"
#include "rules/quests/quest_bundle.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"

namespace Viza {

TEST(NewQuestHelper, MeasuresFromTheQuestsStart) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::PvpPlayed, 15);
  IQuestData quest{.type = "PlayBattleMode", .maxValue = 3, .startValue = 12};
  EXPECT_EQ(NewQuestHelper::GetQuestProgress(quest, progress), 3);
  EXPECT_TRUE(NewQuestHelper::IsQuestGoalSatisfied(quest, progress));
  quest.maxValue = 4;
  EXPECT_FALSE(NewQuestHelper::IsQuestGoalSatisfied(quest, progress));
  for (const char* unknown : {"Dance", "None", ""}) {
    quest.type = unknown;
    EXPECT_EQ(NewQuestHelper::GetQuestProgress(quest, progress), -1) << unknown;
  }
}

TEST(NewQuestHelper, HasACounterForEveryGoal) {
  std::set<ProgressType> counters;
  for (const auto& [type, name] : kValues<NewQuestType>)
    EXPECT_TRUE(counters.insert(NewQuestHelper::QuestTypeToProgressType(type)).second)
        << name << " has no counter of its own";
}

class QuestsTest : public OneWorld {
 protected:
  static constexpr int kNow = 1'700'000'000;
  PlayerData& player = PlayerData::instance();
};

TEST_F(QuestsTest, CountsTheQuestsOfASet) {
  player.gameProgress.Set(ProgressType::GamePlayed, 10);
  std::optional<PlayerData_QuestDaily> daily;
  EXPECT_EQ(QuestDailyExtension::GetQuestCount(daily), 0);
  EXPECT_EQ(QuestDailyExtension::GetCompletableCount(daily, player.gameProgress, 100), 0);
  EXPECT_EQ(QuestDailyExtension::GetLeftSecs(daily), 0);

  daily = {.nextRefreshTimestamp = kNow + 90};
  daily->quests = {{.id = 1, .type = "PlayAnyMode", .maxValue = 10},
                   {.id = 2, .type = "PlayAnyMode", .maxValue = 10, .isDone = true},
                   {.id = 3, .type = "PlayAnyMode", .maxValue = 11},
                   {.id = 4, .reqTrophy = 101, .type = "PlayAnyMode", .maxValue = 10}};
  EXPECT_EQ(QuestDailyExtension::GetQuestCount(daily), 4);
  EXPECT_EQ(QuestDailyExtension::GetCompletableCount(daily, player.gameProgress, 100), 1);
  QuestDailyExtension::CompleteQuest(*daily, 1);
  QuestDailyExtension::CompleteQuest(*daily, 9);
  EXPECT_TRUE(QuestDailyExtension::IsQuestDone(*daily, 1));
  EXPECT_FALSE(QuestDailyExtension::IsQuestDone(*daily, 9));
  EXPECT_EQ(QuestDailyExtension::GetCompletableCount(daily, player.gameProgress, 100), 0);
  EXPECT_EQ(QuestDailyExtension::GetDoneCount(daily), 2);
}

TEST_F(QuestsTest, CountsWholeSecondsUntilNewQuests) {
  world.RunFrame(0.5f);
  const auto left = [](int timestamp) {
    return QuestWeeklyExtension::GetLeftSecs(PlayerData_QuestWeekly{.nextRefreshTimestamp = timestamp});
  };
  EXPECT_EQ(left(kNow + 2), 1);
  EXPECT_EQ(left(kNow - 1), -1);
}

TEST_F(QuestsTest, CountsAdvertisements) {
  player.gameProgress.Set(ProgressType::AdWatched, 7);
  const PlayerData_QuestLargeAdBox box{.maxValue = 5, .startValue = 2, .dayLimitCount = 0};
  EXPECT_EQ(QuestLargeAdBoxExtension::GetQuestProgress(box, player.gameProgress), 5);
  EXPECT_TRUE(QuestLargeAdBoxExtension::IsQuestGoalSatisfied(box, player.gameProgress));
  EXPECT_TRUE(QuestLargeAdBoxExtension::IsDayLimitExceeded(box));
}

TEST_F(QuestsTest, DescribesQuests) {
  const IQuestData level{.type = "AchieveLevel", .maxValue = 99};
  EXPECT_NE(NewQuestHelper::GetQuestText(level, false, 7).find('8'), std::string::npos);
  EXPECT_NE(NewQuestHelper::GetQuestText(level, true, 7).find('7'), std::string::npos);
  EXPECT_EQ(NewQuestHelper::GetQuestText({.type = "ConsumeCoin", .maxValue = 10'000}, false, 7),
            "Use 10,000 coins.");
  EXPECT_EQ(NewQuestHelper::GetQuestText({.type = "Dance"}, false, 7), "Dance");
  const QuestBase hunt{.type = QuestType::KillBossSpecificCount,
                       .targetId = static_cast<int>(BossType::Hunter),
                       .targetValue = 5};
  EXPECT_NE(QuestHelper::GetQuestText(hunt).find("Hunter"), std::string::npos);
  EXPECT_NE(QuestHelper::GetQuestText(hunt).find('5'), std::string::npos);
  EXPECT_EQ(QuestHelper::GetQuestText({.type = QuestType::GoldEarned, .targetValue = 50'000}),
            "Gather 50,000 golds!");
  EXPECT_EQ(QuestHelper::GetQuestText({.type = QuestType::All}), "");
  EXPECT_EQ(QuestHelper::GetQuestTypeSprite(QuestType::WinCount), "questtype_wincount");
  EXPECT_EQ(QuestHelper::GetNewQuestTypeSprite(NewQuestType::BossKill), "newquesttype_bosskill");
}

TEST(QuestHelper, MeasuresMainQuests) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::WinCount, 12);
  progress.Set(ProgressType::KillBossSpecificCount, 4, static_cast<int>(BossType::Hunter));
  const PlayerQuestSaga saga{.mainQuestStartValue = {{"5", 10}, {"7", 5'000}}};
  const PlayerData_Dungeon dungeon;
  const QuestFacts facts{.gameProgress = progress,
                         .dungeon = dungeon,
                         .towers = {{{VizaType::Fire, 3}}, {{VizaType::Joker, 2}}, {{VizaType::Web, 1}}},
                         .battleTrophy = 650,
                         .maxCoopWave = 31,
                         .equippedTowerCount = 2,
                         .battleBoostsTried = 1};
  const struct {
    QuestBase quest;
    int progress;
  } kCases[] = {{{.id = 5, .type = QuestType::WinCount}, 2},
                {{.id = 6, .type = QuestType::WinCount}, 12},
                // The saved start value is ignored, because it is higher than the counter. This happens if
                // the quest used another counter before it was edited.
                {{.id = 7, .type = QuestType::WinCount}, 12},
                {{.type = QuestType::KillBossSpecificCount, .targetId = 3}, 4},
                {{.type = QuestType::KillBossSpecificCount, .targetId = 4}, 0},
                {{.type = QuestType::AnyTowerClassLevel}, 8},
                {{.type = QuestType::AchievePvpTier}, 3},
                {{.type = QuestType::BeginingOfQuest}, 1},
                {{.type = QuestType::CollectCommonTowers}, 2},
                {{.type = QuestType::CollectLegendTowers}, 1},
                {{.type = QuestType::EquipNormalTower}, 2},
                {{.type = QuestType::MaximumCoopWave}, 31},
                {{.type = QuestType::TryBattleBoost}, 1},
                {{.type = QuestType::All}, 0}};
  for (const auto& [quest, expected] : kCases)
    EXPECT_EQ(QuestHelper::GetQuestProgress(saga, quest, facts), expected) << NameOf(quest.type);
}

TEST(PlayerQuestSaga, FollowsTheSequence) {
  QuestBundle bundle;
  for (const auto& [id, sequence] : {std::pair{10, 2}, {11, 1}, {12, 4}, {13, 3}})
    bundle.mainQuests.push_back({{.id = id}, sequence});
  const auto next = [&](std::vector<int> completed) {
    std::vector<int> ids;
    for (const MainQuest* quest : PlayerQuestSaga{.completedMainQuest = completed}.GetNextMainQuest(bundle))
      ids.push_back(quest->id);
    return ids;
  };
  EXPECT_EQ(next({}), std::vector{10});
  EXPECT_EQ(next({10, 11}), (std::vector{13, 12}));
  EXPECT_TRUE(next({10, 11, 12, 13}).empty());
}

TEST(PlayerQuestSaga, StartsARecountedQuestFromNow) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::WinCount, 12);
  PlayerQuestSaga saga;
  saga.SetStartValue({.id = 1, .type = QuestType::WinCount}, progress);
  saga.SetStartValue({.id = 2, .type = QuestType::AchievePvpTier, .recount = true}, progress);
  EXPECT_TRUE(saga.mainQuestStartValue.IsEmpty());
  saga.SetStartValue({.id = 3, .type = QuestType::WinCount, .recount = true}, progress);
  EXPECT_EQ(saga.GetMainQuestStartValue(3), 12);
}

TEST_F(QuestsTest, MainQuestsFollowThePlayersProgress) {
  EXPECT_EQ(QuestHelper::GetCurrentMainQuest(), nullptr);
  EXPECT_FALSE(QuestHelper::IsCurrentMainQuestAtStartingPoint());
  TitleData::instance().Deserialize({{"questBundle", R"({"mainQuests": [
      {"id": 1, "type": "WinCount", "targetValue": 2, "questSequence": 1},
      {"id": 2, "type": "WinCount", "targetValue": 2, "questSequence": 2, "recount": true}]})"}});
  int completed = 0;
  const Referable listener;
  player.MainQuestCompleted.Add(&listener, [&](int id) { completed = id; });
  EXPECT_TRUE(QuestHelper::IsCurrentMainQuestAtStartingPoint());
  player.gameProgress.Set(ProgressType::WinCount, 2);
  EXPECT_FALSE(QuestHelper::IsCurrentMainQuestAtStartingPoint());
  EXPECT_TRUE(QuestHelper::IsMainQuestGoalSatisfied(*QuestHelper::GetCurrentMainQuest()));

  player.CompleteMainQuest(1);
  EXPECT_EQ(completed, 1);
  const MainQuest* next = QuestHelper::GetCurrentMainQuest();
  ASSERT_TRUE(next);
  EXPECT_EQ(next->id, 2);
  player.questSaga.SetStartValue(*next, player.gameProgress);
  EXPECT_TRUE(QuestHelper::IsCurrentMainQuestAtStartingPoint());
  EXPECT_FALSE(QuestHelper::IsMainQuestGoalSatisfied(*next));
}

}  // namespace Viza
