#include <set>

#include "records/quests.h"
#include "records/quests/new_quest_helper.h"
#include "rules/towers/viza_type.h"
#include "services/functions/customer.h"

namespace Viza {
namespace {

constexpr int kDay = 86'400;

class Quests : public Customer {
 protected:
  bool Complete(int mainQuest) { return Try("completeQuest", Number("questId", mainQuest)); }
  /// The client looks at the end of the text.
  bool WasCompletedBefore() { return Refusal().ends_with("already completed"); }
};

TEST_F(Quests, MainQuestsFollowEachOtherAndCountFromTheirStart) {
  Call("register");
  Count(ProgressType::MergeCount, 20);
  Count(ProgressType::PvpPlayed, 1);
  EXPECT_FALSE(Complete(6)) << "not its turn";
  EXPECT_TRUE(Complete(1));
  EXPECT_FALSE(Complete(1));
  EXPECT_TRUE(WasCompletedBefore());
  Count(ProgressType::BuyDailyDealItem, 1);
  EXPECT_TRUE(Complete(2));
  EXPECT_FALSE(Complete(6)) << "merged before the quest began";
  Count(ProgressType::MergeCount, 20);
  EXPECT_TRUE(Complete(6));
  Count(ProgressType::WinCount, 1);
  EXPECT_TRUE(Complete(7)) << "its chest holds the cards that the next two ask for";
  const auto towers = Read<std::vector<InventoryViza>>(std::string(PlayerDataKey::dices));
  EXPECT_GT(towers.size(), 5u) << "one to equip";
  EXPECT_TRUE(std::ranges::any_of(towers, [this](const InventoryViza& tower) {
    return Try("upgrade", R"({"VizaType":")" + std::string(NameOf(tower.VizaType)) + "\"}");
  }));
  EXPECT_TRUE(Complete(3));
  EXPECT_TRUE(Complete(4)) << "measured on the player's device";
}

TEST_F(Quests, AchievementsAreClaimedStepByStep) {
  const auto claim = [&](int step) {
    return Try("completeAchievement", Number("step", step, R"("achievementType":"WinCount",)"));
  };
  Count(ProgressType::WinCount, 25);  // the goals are 10, 25, 45 …
  EXPECT_FALSE(claim(1));
  EXPECT_TRUE(claim(0));
  EXPECT_FALSE(claim(0));
  EXPECT_TRUE(claim(1));
  EXPECT_FALSE(claim(2));
}

TEST_F(Quests, EachDayOfTheCalendarPaysOnceAndTheNextCalendarFollows) {
  Write(PlayerDataKey::attendance, PlayerAttendance{.attendanceId = 1});
  const auto claim = [&](int day) {
    return Try("requestAttendance", Number("dayIdx", day, R"("attendanceId":1,)"));
  };
  for (int day = 0; day < 7; ++day, Wait(kDay)) {
    const std::string before = Everything();
    EXPECT_TRUE(claim(day));
    const std::string after = Everything();
    EXPECT_NE(after, before);
    EXPECT_EQ(reply.Get<int>("newIndex"), (day + 1) % 7);
    EXPECT_TRUE(claim(reply.Get<int>("newIndex"))) << "an error would lock the calendar";
    EXPECT_EQ(Everything(), after) << "but nothing is paid";
  }
  EXPECT_EQ(reply.Get<int>("newAttendanceId"), 2);
  EXPECT_EQ(reply.Get<int>("newPrevAttendanceId"), 1);
}

TEST_F(Quests, OfADayWaitUntilThePlayerHasTheirTrophies) {
  for (int day = 0; day < 20; ++day, Wait(kDay))
    for (const QuestDaily& quest : Call("checkQuestDaily").Get<PlayerData_QuestDaily>("questDaily").quests)
      EXPECT_EQ(quest.reqTrophy, 0) << quest.type;
}

TEST_F(Quests, AskForAFurtherLevelOnlyWhenItIsNear) {
  HaveTrophies(8'000);
  const auto asked = [this](int games) {
    Write(PlayerDataKey::gameProgress, PlayerGameProgress());
    Count(ProgressType::GamePlayed, games);
    int days = 0;
    for (int day = 0; day < 30; ++day, Wait(kDay))
      days += static_cast<int>(
          std::ranges::count(Call("checkQuestDaily").Get<PlayerData_QuestDaily>("questDaily").quests,
                             "AchieveLevel", &QuestDaily::type));
    return days;
  };
  EXPECT_EQ(asked(200), 0) << "fifty games away";
  EXPECT_GT(asked(248), 0);
}

TEST_F(Quests, OfADayAreDoneOnceAndReplacedOnce) {
  HaveTrophies(8'000);
  const auto done = [&](int id) {
    return Try("questDone", Number("questId", id, R"("questFrequencyType":"Daily",)"));
  };
  const auto replace = [&](int index) {
    return Try("refreshQuest", Number("questIndex", index, R"("questFrequencyType":"Daily",)"));
  };
  const auto set = Call("checkQuestDaily").Get<PlayerData_QuestDaily>("questDaily");
  ASSERT_EQ(set.quests.size(), 5U);
  EXPECT_FALSE(Call("checkQuestDaily").Get<bool>("refreshed"));

  const IQuestData& first = set.quests.front();
  EXPECT_FALSE(done(first.id));
  Count(NewQuestHelper::QuestTypeToProgressType(*ValueOf<NewQuestType>(first.type)), first.maxValue);
  EXPECT_TRUE(done(first.id));
  EXPECT_GT(Balance("DI"), 0);
  EXPECT_FALSE(done(first.id));
  EXPECT_TRUE(WasCompletedBefore());
  EXPECT_FALSE(replace(first.index));

  EXPECT_TRUE(replace(1) && replace(2));
  EXPECT_FALSE(replace(1));
  std::set<int> ids;
  std::set<std::string> types;
  for (const QuestDaily& quest : set.quests) ids.insert(quest.id);
  for (const QuestDaily& quest : Call("checkQuestDaily").Get<PlayerData_QuestDaily>("questDaily").quests) {
    ids.insert(quest.id);
    types.insert(quest.type);
  }
  EXPECT_EQ(ids.size(), 7U) << "none twice in a day";
  EXPECT_EQ(types.size(), 5U);
}

TEST_F(Quests, OfAWeekEndWithSunday) {
  int next = 1'700'438'400;  // Monday, 20 November 2023
  for (int week = 0; week < 3; ++week, next += 7 * kDay) {
    EXPECT_TRUE(Try("checkQuestWeekly") && reply.Get<bool>("refreshed"));
    EXPECT_EQ(reply.Get<PlayerData_QuestWeekly>("questWeekly").nextRefreshTimestamp, next);
    Wait(next - now);
  }
}

TEST_F(Quests, TheLargeAdBoxKeepsWhatWasWatchedBeyondItsGoal) {
  Call("checkQuestLargeAdBox");
  Count(ProgressType::AdWatched, 14);
  for (const bool isPaid : {true, true, false}) EXPECT_EQ(Try("completeQuestLargeAdBox"), isPaid);
  Count(ProgressType::AdWatched, 1);
  EXPECT_TRUE(Try("completeQuestLargeAdBox"));
  Count(ProgressType::AdWatched, 5);
  EXPECT_FALSE(Try("completeQuestLargeAdBox")) << "three are all for a day";
}

TEST_F(Quests, OfTheFirstSevenDaysOpenAtMidnight) {
  const auto read = [&] {
    return Call("checkSevenDaysMission").Get<PlayerData_SevenDaysMission>("sevenDaysMission");
  };
  const auto done = [&](int id) { return Try("sevenDaysMissionDone", Number("missionId", id)); };
  const auto claim = [&](int id) {
    return Try("sevenDaysMissionClaimReward", Number("rewardListItemId", id));
  };
  Count(ProgressType::LoginDaily, 2);
  EXPECT_EQ(read().daysTabUnlockIndex, 0);
  EXPECT_TRUE(done(101));
  EXPECT_FALSE(done(101));
  EXPECT_FALSE(done(201)) << "tomorrow";
  WaitForMidnight();
  EXPECT_EQ(read().daysTabUnlockIndex, 1);
  EXPECT_TRUE(done(201));

  PlayerData_SevenDaysMission mission = read();
  EXPECT_EQ(mission.mainReward.currentStepPoint, 60);
  EXPECT_FALSE(claim(1));
  mission.mainReward.currentStepPoint = mission.mainReward.maxStepPoint;
  Write(".seven_days_mission", mission);
  for (int step = 1; step <= 8; ++step) {
    EXPECT_TRUE(claim(step)) << Refusal();
    EXPECT_FALSE(claim(step));
  }
  Wait(14 * kDay);
  Count(ProgressType::LoginDaily, 5);
  EXPECT_FALSE(done(301)) << "over";
}

}  // namespace
}  // namespace Viza
