#include <set>

#include "fixtures/games_needed_to_unlock.h"
#include "records/deals.h"
#include "records/functions/quests.h"
#include "records/inbox.h"
#include "records/lobby_records.h"
#include "records/quests.h"
#include "records/quests/new_quest_helper.h"
#include "records/quests/quest_helper.h"
#include "rules/quests/quest_kinds.h"
#include "services/functions/server_functions_fixture.h"

namespace Viza {
namespace {

constexpr int kDay = 86'400;

class Quests : public ServerFunctionsFixture {
 protected:
  bool Complete(int mainQuest) { return TryCall("completeQuest", MakeParameters("questId", mainQuest)); }
  /// Whether the last refusal ends with the words that the client checks for.
  bool IsAlreadyCompletedError() { return GetErrorDetails().ends_with("already completed"); }
};

TEST_F(Quests, MainQuestsFollowEachOtherAndCountFromTheirStart) {
  Call("register");
  std::vector<MainQuest> quests = TitleData::instance().questBundle().mainQuests;
  std::ranges::sort(quests, {}, &MainQuest::questSequence);
  int counted = 0;
  for (std::size_t i = 0; i + 1 < quests.size(); ++i) {
    const MainQuest& quest = quests[i];
    SCOPED_TRACE(quest.id);
    const bool isCounted = QuestHelper::IsDefinedProgressType(quest.type);
    const bool isCountedByClient = quest.type == QuestType::EquipNormalTower;
    if (!isCounted && !isCountedByClient) break;  // this quest has no counter to raise
    EXPECT_FALSE(Complete(quests[i + 1].id)) << "a later quest must not be completed first";
    if (isCounted && quest.recount && i > 0)
      EXPECT_FALSE(Complete(quest.id)) << "progress from before the quest must not count";
    auto progress = Read<PlayerGameProgress>("gameProgress");
    for (const auto& [type, name] : kValues<ProgressType>)
      if (type != ProgressType::All) progress.AddProgress(type, 1'000);
    Write(PlayerDataKey::gameProgress, progress);
    EXPECT_TRUE(Complete(quest.id));
    EXPECT_FALSE(Complete(quest.id));
    EXPECT_TRUE(IsAlreadyCompletedError());
    ++counted;
  }
  EXPECT_GT(counted, 1);
}

TEST_F(Quests, AchievementsAreClaimedStepByStep) {
  const auto claim = [&](int step) {
    return TryCall("completeAchievement", MakeParameters("step", step, R"("achievementType":"WinCount",)"));
  };
  const auto steps = TitleData::instance().achievement().Find(AchievementType::WinCount)->Organized();
  AddProgress(ProgressType::WinCount, steps[1].goal);
  EXPECT_FALSE(claim(1));
  EXPECT_TRUE(claim(0));
  EXPECT_FALSE(claim(0));
  EXPECT_TRUE(claim(1));
  EXPECT_FALSE(claim(2));
}

TEST_F(Quests, EachCalendarDayPaysOnce) {
  Write(PlayerDataKey::attendance, PlayerAttendance{.attendanceId = 1});
  const auto claim = [&](int day) {
    return TryCall("requestAttendance", MakeParameters("dayIdx", day, R"("attendanceId":1,)"));
  };
  for (int day = 0; day < 7; ++day, Wait(kDay)) {
    const std::string before = ReadAllData();
    EXPECT_TRUE(claim(day));
    const std::string after = ReadAllData();
    EXPECT_NE(after, before);
    EXPECT_EQ(reply.Get<int>("newIndex"), (day + 1) % 7);
    EXPECT_TRUE(claim(reply.Get<int>("newIndex"))) << "an error would block the calendar";
    EXPECT_EQ(ReadAllData(), after) << "the second call must not pay anything";
  }
  EXPECT_EQ(reply.Get<int>("newAttendanceId"), 2);
  EXPECT_EQ(reply.Get<int>("newPrevAttendanceId"), 1);
}

/// The operator has shortened or removed the player's calendar. The player continues with the first day of
/// another one.
TEST_F(Quests, ARemovedCalendarIsReplacedByTheNext) {
  for (const PlayerAttendance& player :
       {PlayerAttendance{.attendanceId = 1, .dayIndex = 7}, {.attendanceId = 77, .dayIndex = 3}}) {
    Write(PlayerDataKey::attendance, player);
    const std::string before = ReadAllData();
    EXPECT_TRUE(TryCall("requestAttendance", WriteJson(Functions::RequestAttendance{2, 0})));
    EXPECT_NE(ReadAllData(), before) << "the player should get the reward";
    EXPECT_EQ(reply.Get<int>("newIndex"), 1);
  }
}

TEST_F(Quests, DailyQuestsMatchThePlayersTrophies) {
  for (int day = 0; day < 20; ++day, Wait(kDay))
    for (const QuestDaily& quest : Call("checkQuestDaily").Get<PlayerData_QuestDaily>("questDaily").quests)
      EXPECT_EQ(quest.reqTrophy, 0) << quest.type;
}

TEST_F(Quests, RequireANewLevelOnlyWhenItIsNear) {
  SetMaxTrophies(8'000);
  const auto countLevelQuests = [this](int games) {
    Write(PlayerDataKey::gameProgress, PlayerGameProgress());
    AddProgress(ProgressType::GamePlayed, games);
    int days = 0;
    for (int day = 0; day < 30; ++day, Wait(kDay))
      days += static_cast<int>(
          std::ranges::count(Call("checkQuestDaily").Get<PlayerData_QuestDaily>("questDaily").quests,
                             "AchieveLevel", &QuestDaily::type));
    return days;
  };
  EXPECT_EQ(countLevelQuests(200), 0) << "the next level is still fifty games away";
  EXPECT_GT(countLevelQuests(248), 0);
}

TEST_F(Quests, DailyQuestsAreCompletedAndReplacedOnce) {
  SetMaxTrophies(8'000);
  const auto completeQuest = [&](int id) {
    return TryCall("questDone", MakeParameters("questId", id, R"("questFrequencyType":"Daily",)"));
  };
  const auto quests = [&] { return Call("checkQuestDaily").Get<PlayerData_QuestDaily>("questDaily"); };
  const auto replaceQuest = [&](const IQuestData& quest) {
    return TryCall("refreshQuest",
                   WriteJson(Functions::RefreshQuest{quest.index, NewQuestFrequencyType::Daily, quest.id}));
  };
  const auto set = quests();
  ASSERT_EQ(set.quests.size(), 5U);
  EXPECT_FALSE(Call("checkQuestDaily").Get<bool>("refreshed"));

  const IQuestData& first = set.quests.front();
  EXPECT_FALSE(completeQuest(first.id));
  AddProgress(NewQuestHelper::QuestTypeToProgressType(*ValueOf<NewQuestType>(first.type)), first.maxValue);
  EXPECT_FALSE(replaceQuest(first)) << "a finished quest must not be replaced";
  EXPECT_TRUE(completeQuest(first.id));
  EXPECT_GT(Balance("DI"), 0);
  EXPECT_FALSE(completeQuest(first.id));
  EXPECT_TRUE(IsAlreadyCompletedError());
  EXPECT_FALSE(replaceQuest(first));

  EXPECT_TRUE(replaceQuest(set.quests[1]) && replaceQuest(set.quests[2]));
  EXPECT_FALSE(replaceQuest(set.quests[1])) << "the quest has already been replaced";
  EXPECT_FALSE(replaceQuest(quests().quests[1])) << "a replacement must not be replaced again";
  std::set<int> ids;
  std::set<std::string> types;
  for (const QuestDaily& quest : set.quests) ids.insert(quest.id);
  for (const QuestDaily& quest : quests().quests) {
    ids.insert(quest.id);
    types.insert(quest.type);
  }
  EXPECT_EQ(ids.size(), 7U) << "no quest should appear twice in a day";
  EXPECT_EQ(types.size(), 5U);
}

/// The player must be able to complete the new quest. If it requires other quests, enough of them must be
/// left. It must not require an action that has reached its daily limit.
TEST_F(Quests, ReplacementQuestsCanBeCompleted) {
  SetMaxTrophies(8'000);
  Write(PlayerDataKey::dailyDeal,
        PlayerData_DailyDeal{.updatedAt = static_cast<int>(now), .refreshCount = 4});
  const auto collectReplacementTypes = [&](NewQuestFrequencyType frequency, QuestSet set, std::size_t open) {
    for (std::size_t i = open; i < set.quests.size(); ++i) set.quests[i].isDone = true;
    set.quests[0].type = "MonsterKill";
    set.quests[0].refreshCount = 1;
    std::set<std::string> types;
    for (int i = 0; i < 150; ++i) {
      const std::string key = frequency == NewQuestFrequencyType::Daily ? ".quest_daily" : ".quest_weekly";
      Write(key, set);
      EXPECT_TRUE(
          TryCall("refreshQuest", WriteJson(Functions::RefreshQuest{0, frequency, set.quests[0].id})));
      types.insert(reply.Get<QuestSet>("questObject").quests[0].type);
    }
    return types;
  };
  const auto daily = Call("checkQuestDaily").Get<QuestSet>("questDaily");
  EXPECT_TRUE(collectReplacementTypes(NewQuestFrequencyType::Daily, daily, 3).contains("DailyQuestClear"));
  const auto last = collectReplacementTypes(NewQuestFrequencyType::Daily, daily, 2);
  EXPECT_FALSE(last.contains("DailyQuestClear")) << "only one other quest is left, but this one requires two";
  EXPECT_FALSE(last.contains("RefreshDailyDeal"));

  for (const int daysLeft : {4, 2}) {
    QuestSet weekly = Call("checkQuestWeekly").Get<QuestSet>("questWeekly");
    Wait(weekly.nextRefreshTimestamp - daysLeft * kDay + 60 - now);
    weekly = Call("checkQuestWeekly").Get<QuestSet>("questWeekly");
    EXPECT_EQ(collectReplacementTypes(NewQuestFrequencyType::Weekly, weekly, 5).contains("DailyQuestClear"),
              daysLeft > 2)
        << "this quest requires fifteen daily quests, and there are five a day";
  }
}

TEST_F(Quests, AreNotReplacedIfTheAdvertisementCompletesThem) {
  auto set = Call("checkQuestDaily").Get<QuestSet>("questDaily");
  IQuestData& quest = set.quests[0];
  quest.type = "AnyAdWatched";
  quest.maxValue = 2;
  Write(".quest_daily", set);
  const auto replaceQuest = [&] {
    return TryCall("refreshQuest",
                   WriteJson(Functions::RefreshQuest{0, NewQuestFrequencyType::Daily, quest.id}));
  };
  AddProgress(ProgressType::AdWatched, 1);
  EXPECT_TRUE(replaceQuest());
  EXPECT_TRUE(TryCall("questDone", MakeParameters("questId", quest.id, R"("questFrequencyType":"Daily",)")))
      << GetErrorDetails();
}

/// Before midnight, the player opens the dialog to replace a quest. They confirm it after midnight. The
/// server must refuse this.
TEST_F(Quests, QuestsOfThePreviousDayCannotBeReplaced) {
  const auto before = Call("checkQuestDaily").Get<QuestSet>("questDaily").quests[0];
  WaitForMidnight();
  EXPECT_FALSE(TryCall("refreshQuest",
                       WriteJson(Functions::RefreshQuest{0, NewQuestFrequencyType::Daily, before.id})));
}

TEST_F(Quests, CountOnlyProgressAfterTheirStart) {
  SetMaxTrophies(8'000);
  const auto addAllProgress = [this] {
    auto progress = Read<PlayerGameProgress>("gameProgress");
    for (const auto& [type, name] : kValues<ProgressType>)
      if (type != ProgressType::All && type != ProgressType::DailyQuestCleared)
        progress.AddProgress(type, 1'000'000);
    Write(PlayerDataKey::gameProgress, progress);
  };
  const auto dailyQuestsDone = [this] {
    return Read<PlayerGameProgress>("gameProgress").GetProgressValue(ProgressType::DailyQuestCleared);
  };
  addAllProgress();
  TryCall("checkQuestDaily");
  TryCall("checkQuestWeekly");
  for (const bool hasProgressSince : {false, true}) {
    if (hasProgressSince) addAllProgress();
    int weekly = 0;
    for (int id = 1; id <= 5; ++id)
      weekly += TryCall("questDone", MakeParameters("questId", id, R"("questFrequencyType":"Weekly",)"));
    EXPECT_EQ(weekly >= 4, hasProgressSince) << weekly;  // one of them may require daily quests
    EXPECT_EQ(dailyQuestsDone(), 0) << "weekly quests must not count as daily ones";
    EXPECT_EQ(TryCall("questDone", MakeParameters("questId", 1, R"("questFrequencyType":"Daily",)")),
              hasProgressSince);
    EXPECT_EQ(dailyQuestsDone(), hasProgressSince);
  }
}

TEST_F(Quests, MailRewardsIfABattleEndsAfterMidnight) {
  const std::string id = SignIn("one").PlayFabId;
  Call("register", R"({"Language":"2"})");
  auto set = Call("checkQuestDaily").Get<PlayerData_QuestDaily>("questDaily");
  const auto setQuest = [&](std::size_t index, const char* type, int goal) {
    set.quests[index].type = type;
    set.quests[index].maxValue = goal;
    set.quests[index].startValue = 0;
  };
  for (std::size_t i = 2; i < set.quests.size(); ++i) set.quests[i].isDone = true;
  setQuest(0, "PlayBattleMode", 1);
  setQuest(1, "WinBattleMode", 2);
  Write(".quest_daily", set);
  Wait(set.nextRefreshTimestamp + 60 - now);
  EndGame(id, "GB", 300);
  const auto mails = Read<Inbox>("inbox").unread;
  ASSERT_EQ(mails.size(), 1u);
  ASSERT_EQ(mails[0].rewards.size(), 1u);
  EXPECT_EQ(mails[0].rewards[0].amount, TitleData::instance().shop().Find(set.quests[0].rewardId)->amount);
  EXPECT_EQ(Read<PlayerGameProgress>("gameProgress").GetProgressValue(ProgressType::DailyQuestCleared), 1);
  EndGame(id, "GB", 59);
  EXPECT_EQ(Read<Inbox>("inbox").unread.size(), 1u) << "this battle belongs to the new day";
}

/// After midnight, the player begins and finishes a battle before the client requests the new day's quests.
/// The battle must count for these quests.
TEST_F(Quests, CountABattleThatBeganBeforeTheirRequest) {
  const std::string id = SignIn("one").PlayFabId;
  Call("register", R"({"Language":"2"})");
  Call("checkQuestDaily");
  std::int64_t counted = 0;
  for (int day = 0; day < 10; ++day) {  // not every day has a quest that duels count for
    WaitForMidnight();
    Wait(300);
    EndGame(id, "GB", 200);
    const auto set = Call("checkQuestDaily").Get<PlayerData_QuestDaily>("questDaily");
    for (const IQuestData& quest : set.quests)
      counted += NewQuestHelper::GetQuestProgress(quest, Read<PlayerGameProgress>("gameProgress"));
  }
  EXPECT_GT(counted, 0);
}

TEST_F(Quests, WeeklyQuestsEndOnSunday) {
  int next = 1'700'438'400;  // Monday, 20 November 2023
  for (int week = 0; week < 3; ++week, next += 7 * kDay) {
    EXPECT_TRUE(TryCall("checkQuestWeekly") && reply.Get<bool>("refreshed"));
    EXPECT_EQ(reply.Get<PlayerData_QuestWeekly>("questWeekly").nextRefreshTimestamp, next);
    Wait(next - now);
  }
}

TEST_F(Quests, TheLargeAdBoxKeepsSurplusAdvertisements) {
  const auto box = Call("checkQuestLargeAdBox").Get<PlayerData_QuestLargeAdBox>("questLargeAdBox");
  AddProgress(ProgressType::AdWatched, box.dayLimitCount * box.maxValue - 1);
  for (int left = box.dayLimitCount; left > 0; --left)
    EXPECT_EQ(TryCall("completeQuestLargeAdBox"), left > 1) << left;
  AddProgress(ProgressType::AdWatched, 1);
  EXPECT_TRUE(TryCall("completeQuestLargeAdBox"));
  AddProgress(ProgressType::AdWatched, box.maxValue);
  EXPECT_FALSE(TryCall("completeQuestLargeAdBox")) << "the limit for today is reached";
}

TEST_F(Quests, TheLargeAdBoxRequiresEnoughTrophies) {
  auto box = Call("checkQuestLargeAdBox").Get<PlayerData_QuestLargeAdBox>("questLargeAdBox");
  box.reqTrophy = 500;
  Write(".quest_large_ad_box", box);
  AddProgress(ProgressType::AdWatched, box.maxValue);
  for (const int trophies : {499, 500}) {
    SetMaxTrophies(trophies);
    EXPECT_EQ(TryCall("completeQuestLargeAdBox"), trophies == 500) << trophies;
  }
}

TEST_F(Quests, SevenDaysMissionsUnlockAtMidnight) {
  const auto readMissions = [&] {
    return Call("checkSevenDaysMission").Get<PlayerData_SevenDaysMission>("sevenDaysMission");
  };
  const auto completeMission = [&](int id) {
    return TryCall("sevenDaysMissionDone", MakeParameters("missionId", id));
  };
  const auto claim = [&](int id) {
    return TryCall("sevenDaysMissionClaimReward", MakeParameters("rewardListItemId", id));
  };
  AddProgress(ProgressType::GamePlayed, GamesNeededToUnlock(SealedContentsTypes::SevenDaysMission));
  AddProgress(ProgressType::LoginDaily, 2);
  EXPECT_EQ(readMissions().daysTabUnlockIndex, 0);
  EXPECT_TRUE(completeMission(101));
  EXPECT_FALSE(completeMission(101));
  EXPECT_FALSE(completeMission(201)) << "this mission opens tomorrow";
  WaitForMidnight();
  EXPECT_EQ(readMissions().daysTabUnlockIndex, 1);
  EXPECT_TRUE(completeMission(201));

  PlayerData_SevenDaysMission mission = readMissions();
  EXPECT_EQ(mission.mainReward.currentStepPoint, 60);
  EXPECT_FALSE(claim(1));
  mission.mainReward.currentStepPoint = mission.mainReward.maxStepPoint;
  Write(".seven_days_mission", mission);
  for (int step = 1; step <= 8; ++step) {
    EXPECT_TRUE(claim(step)) << GetErrorDetails();
    EXPECT_FALSE(claim(step));
  }
  Wait(14 * kDay);
  AddProgress(ProgressType::LoginDaily, 5);
  EXPECT_FALSE(completeMission(301)) << "the missions have ended";
}

TEST_F(Quests, UnclaimedSevenDaysRewardsAreMailed) {
  const auto checkAndCountMails = [&] {
    EXPECT_TRUE(TryCall("checkSevenDaysMission"));
    return Read<Inbox>("inbox").unread.size();
  };
  AddProgress(ProgressType::GamePlayed, GamesNeededToUnlock(SealedContentsTypes::SevenDaysMission));
  AddProgress(ProgressType::LoginDaily, 2);
  EXPECT_EQ(checkAndCountMails(), 0u);
  EXPECT_TRUE(TryCall("sevenDaysMissionDone", MakeParameters("missionId", 101)));
  Wait(10 * kDay);
  EXPECT_EQ(checkAndCountMails(), 0u) << "the player can still claim the rewards";
  Wait(5 * kDay);
  const std::size_t mailsBefore = checkAndCountMails();
  EXPECT_GT(mailsBefore, 0u);
  for (const auto type : {ProgressType::GamePlayed, ProgressType::LoginDaily}) AddProgress(type, 1'000);
  EXPECT_EQ(checkAndCountMails(), mailsBefore) << "progress after the end must not count";
}

TEST_F(Quests, SevenDaysMissionsBeginWhenUnlocked) {
  const auto readMissions = [&] {
    return ReadJson<Functions::SevenDaysReply>(WriteJsonText(Call("checkSevenDaysMission")))
        ->sevenDaysMission;
  };
  constexpr std::string_view kMissionsKey = ".seven_days_mission";
  // Accounts of earlier versions have this record before the missions are open.
  Write(kMissionsKey, PlayerData_SevenDaysMission{.initTimestamp = static_cast<int>(now)});
  EXPECT_FALSE(readMissions());
  Wait(20 * kDay);
  AddProgress(ProgressType::GamePlayed, GamesNeededToUnlock(SealedContentsTypes::SevenDaysMission));
  ASSERT_TRUE(readMissions());
  EXPECT_EQ(readMissions()->initTimestamp, now);
  EXPECT_EQ(readMissions()->daysTabUnlockIndex, 0);

  Wait(20 * kDay);
  EXPECT_EQ(readMissions()->initTimestamp, now)
      << "the missions should begin again for a player who hasn't used them";
  Wait(readMissions()->totalLimitTimestamp - now);
  EXPECT_EQ(readMissions()->initTimestamp, now)
      << "the missions should also begin again in the second in which they end";
  PlayerData_SevenDaysMission used = *readMissions();
  used.mainReward.currentStepPoint = 10;
  Write(kMissionsKey, used);
  Wait(20 * kDay);
  EXPECT_EQ(readMissions()->initTimestamp, used.initTimestamp)
      << "the player has used the missions, so they must not begin again";
}

/// The missions stay open for players who have unlocked or used them, even if the number of games that
/// unlocks them is increased.
TEST_F(Quests, SevenDaysMissionsStayUnlocked) {
  const auto isOpen = [&] {
    return ReadJson<Functions::SevenDaysReply>(WriteJsonText(Call("checkSevenDaysMission")))
        ->sevenDaysMission.has_value();
  };
  EXPECT_FALSE(isOpen());
  Write(PlayerDataKey::guidance, PlayerData_Guidance{.unsealed = {"SevenDaysMission"}});
  EXPECT_TRUE(isOpen());
  Write(PlayerDataKey::guidance, PlayerData_Guidance{});
  PlayerData_SevenDaysMission used;
  used.mainReward.currentStepPoint = 10;
  Write(".seven_days_mission", used);
  EXPECT_TRUE(isOpen()) << "the player has already earned points";
}

}  // namespace
}  // namespace Viza
