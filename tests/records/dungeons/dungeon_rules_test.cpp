/*
 * Drives the dungeon rules through one small world of floors, weekly dungeons and a clan dungeon.
 * Tests change the fixture's content, player or time, and pass the three on as facts that the
 * lookup functions judge. Clears and claims are entered either with CompleteDungeon and
 * RewardDungeon or by writing the player's lists directly, and the tests then ask for locks,
 * names, rewards or the next stage. Levels are counted from 0 and ids from 1, so many expected
 * values differ by one from the number in the id.
 */
#include "fixtures/one_world.h"
#include "records/dungeons/dungeon_access.h"
#include "records/dungeons/dungeon_chapter_helper.h"
#include "records/dungeons/dungeon_progress.h"
#include "records/player_dungeon.h"
#include "rules/dungeons/dungeon.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/global_common.h"
#include "texts/localization_manager.h"

namespace Viza {

using namespace DungeonHelper;
using enum DungeonLockedReason;

/// Two chapters with three dungeons in total, a clan dungeon, and three weekly dungeons: an expired one, the
/// current one and the next one.
class DungeonRulesTest : public OneWorld {
 protected:
  DungeonRulesTest() {
    // The amount is the level plus one, so a test can tell from the amount which level's reward it
    // got: level 1 yields 2.
    const std::vector<MailReward> levels{{.amount = 1}, {.amount = 2}, {.amount = 3}};
    content.chapters = {{.id = "CHAP1", .order = 1, .dungeonIds = {"D001", "D002"}},
                        {.id = "CHAP2", .order = 2, .dungeonIds = {"D003"}}};
    // D001 alone has a final wave and D002 alone has a prerequisite. The lock tests need the
    // second, and ReadsIds uses D003 to see the final wave 0 of a floor that sets none.
    content.dungeons = {{.id = "D001", .order = 1, .finalWave = 10, .levelRewards = levels},
                        {.id = "D002",
                         .prerequisite = {.dungeonId = "D001", .tier = 5, .cd = 200},
                         .order = 2,
                         .levelRewards = levels},
                        {.id = "D003", .order = 3, .levelRewards = levels}};
    // WKLY002 ends at the very moment WKLY003 starts. The position in this list matters too: the
    // weekly reward list is read by index, where 1 means WKLY002.
    content.weeklyDungeons = {Weekly("WKLY001", "2023-10-01", "2023-10-08"),
                              Weekly("WKLY002", "2023-11-10", "2023-11-17"),
                              Weekly("WKLY003", "2023-11-17", "2023-11-24")};
    content.clanDungeons = {{Weekly("CLAN001", "2023-11-10", "2023-11-17")}};
  }

  // Both dates get midnight UTC appended, so they must be passed as plain days. Clears pay 15 up
  // to the tenth, and the final prize is 99, which keeps the two kinds of reward apart.
  static Dungeon_WeeklyDungeon Weekly(const char* id, const std::string& start, const std::string& end) {
    return {.id = id,
            .startDate = start + "T00:00Z",
            .endDate = end + "T00:00Z",
            .finalWave = 20,
            .repeat = 10,
            .rewards = {{.amount = 15}},
            .finalRewards = {{.amount = 99}}};
  }
  static DateTime At(const char* date) { return TimeHelper::ToDateTimeIso8601Format(date); }
  // Built anew for each call, so a change to content, player or now takes effect in the next
  // check. Facts kept across such a change might not show it.
  DungeonFacts Facts() const { return {content, player, now}; }
  // The call also writes the tier and damage that the dungeon requires into the fixture, where a
  // test can read them after checking the reason.
  DungeonLockedReason LockedReason(const char* id, int tier, int cd) {
    return GetLockedReason(id, tier, cd, requiredTier, requiredCD, Facts());
  }
  // Returns 0 when there is no reward. No reward in the fixture has the amount 0, so the two can't
  // be confused.
  int NextRewardAmount(const char* id, int level) const {
    const auto rewards = GetNextRewards(id, level, Facts());
    return rewards.empty() ? 0 : rewards.front().amount;
  }

  Dungeon content;
  PlayerData_Dungeon player;
  // Lies within the windows of WKLY002 and CLAN001, and tests that need another moment overwrite
  // it.
  DateTime now = At("2023-11-14T00:00Z");
  int requiredTier = 0, requiredCD = 0;
};

TEST_F(DungeonRulesTest, ReadsIds) {
  // The unique index is the id's number, plus 1000 for a weekly and 10000 for a clan dungeon, so
  // WKLY002 gives 1002. The plain index is the number less one. WKLYCLAN has no number and counts
  // as 0, hence 1000 and -1, while the empty id gives 1 and -1. Ids that belong to no chapter fall
  // back to chapter 1.
  const struct {
    const char* id;
    int unique, index, finalWave, chapter;
  } kCases[] = {{"D001", 1, 0, 10, 1},        {"D003", 3, 2, 0, 2},         {"WKLY002", 1002, 1, 20, 1},
                {"CLAN001", 10001, 0, 20, 1}, {"WKLYCLAN", 1000, -1, 0, 1}, {"", 1, -1, 0, 1}};
  for (const auto& [id, unique, index, finalWave, chapter] : kCases) {
    SCOPED_TRACE(id);
    EXPECT_EQ(GetDungeonStageUniqueIndex(id), unique);
    EXPECT_EQ(GetDungeonStageIndex(id), index);
    EXPECT_EQ(GetFinalWaveForUI(id, Facts()), finalWave);
    EXPECT_EQ(GetDungeonChapter(id, Facts()), chapter);
  }
}

TEST_F(DungeonRulesTest, LocksAFloorByTierThenDamageThenTheFloorBefore) {
  EXPECT_EQ(LockedReason("D001", 1, 120), None);
  // Both requirements are missed here, but the tier is reported because it is checked first. Tier
  // 5 and damage 200 are enough, as the limits are inclusive; after that the floor before still
  // locks D002.
  EXPECT_EQ(LockedReason("D002", 4, 199), Tier);
  EXPECT_EQ(LockedReason("D002", 5, 199), CriticalDamage);
  EXPECT_EQ(LockedReason("D002", 5, 200), Prior);
  EXPECT_EQ(requiredTier, 5);
  EXPECT_EQ(requiredCD, 200);
  // A clear at level 0, the lowest, is enough to open the next floor.
  CompleteDungeon(player, "D001", 0);
  EXPECT_EQ(LockedReason("D002", 5, 200), None);
  // An unknown id counts as being prepared, however strong the player is. The requirements are
  // overwritten with 1 and 0, so nothing remains of the 5 and 200 from D002.
  EXPECT_EQ(LockedReason("D999", 18, 999), Preparing);
  EXPECT_EQ(requiredTier, 1);
  EXPECT_EQ(requiredCD, 0);
}

TEST_F(DungeonRulesTest, OpensADatedDungeonForItsWindow) {
  for (const char* id : {"WKLY002", "CLAN001"}) {
    SCOPED_TRACE(id);
    // Both ends of the window belong to it: the dungeon is still open at the exact end and expired
    // one second later.
    const std::pair<const char*, DungeonLockedReason> kTimes[] = {{"2023-11-09T23:59:59Z", Preparing},
                                                                  {"2023-11-10T00:00:00Z", None},
                                                                  {"2023-11-17T00:00:00Z", None},
                                                                  {"2023-11-17T00:00:01Z", Expired}};
    for (const auto& [time, reason] : kTimes) {
      now = At(time);
      EXPECT_EQ(LockedReason(id, 1, 0), reason) << time;
    }
  }
  const Dungeon_WeeklyDungeon& weekly = content.weeklyDungeons[1];
  // The loop has left the time one second past the end. The second argument prolongs the dungeon
  // by that many seconds; 604800 are seven days, so with them it hasn't expired yet. A missing
  // dungeon counts as expired.
  EXPECT_TRUE(IsExpiredWeeklyDungeon(&weekly, 0, now));
  EXPECT_FALSE(IsExpiredWeeklyDungeon(&weekly, 604800, now));
  EXPECT_TRUE(IsExpiredClanDungeon(nullptr, 0, now));
  EXPECT_FALSE(IsProcessingClanDungeon(&content.clanDungeons[0], now));
  EXPECT_TRUE(IsProcessingClanDungeon(&content.clanDungeons[0], At("2023-11-12T00:00:00Z")));
}

/// The operator has ended two dungeons early, so three of them fall into the period in which rewards can be
/// claimed.
TEST_F(DungeonRulesTest, FindsTheWeeklyDungeonsAroundToday) {
  const auto ids = [this] {
    std::vector<std::string> shown;
    for (const Dungeon_WeeklyDungeon* dungeon : GetProperWeekly(Facts())) shown.push_back(dungeon->id);
    return shown;
  };
  // On November 14, WKLY001 and WKLY002 ended six and four days ago, WKLY003 is running and
  // WKLY004 is next. WKLY005 starts after the next one and is left out.
  content.weeklyDungeons = {
      Weekly("WKLY001", "2023-11-06", "2023-11-08"), Weekly("WKLY002", "2023-11-08", "2023-11-10"),
      Weekly("WKLY003", "2023-11-10", "2023-11-17"), Weekly("WKLY004", "2023-11-17", "2023-11-24"),
      Weekly("WKLY005", "2023-11-24", "2023-12-01")};
  player.completedWeekly = {{"WKLY001", 1}, {"WKLY002", 10}};
  player.rewardedWeekly = {{"WKLY002", 10}};
  EXPECT_EQ(ids(), (std::vector<std::string>{"WKLY001", "WKLY002", "WKLY003", "WKLY004"}));
  player.rewardedWeeklyFinal = {"WKLY002"};
  // One second more than seven days after the end of WKLY001, which drops it although its clear
  // was never rewarded. WKLY002 stays, even with its clears and its final prize claimed.
  now = At("2023-11-15T00:00:01Z");
  EXPECT_EQ(ids(), (std::vector<std::string>{"WKLY002", "WKLY003", "WKLY004"}))
      << "the older dungeon's reward has expired";
}

TEST_F(DungeonRulesTest, FindsTheRunningDungeons) {
  EXPECT_EQ(GetCurrentWeekly(Facts()).id, "WKLY002");
  EXPECT_EQ(GetCurrentClan(Facts()).finalWave, 20);
  // No window contains this date. The result is then a fallback instead of an empty value: its id
  // equals that of the first weekly dungeon, but the final wave 999 tells it from the content's
  // entry, which has 20.
  now = At("2024-01-01T00:00Z");
  EXPECT_EQ(GetCurrentWeekly(Facts()).id, "WKLY001");
  EXPECT_EQ(GetCurrentWeekly(Facts()).finalWave, 999);
  EXPECT_EQ(GetCurrentClan(Facts()).rewardId, "CLAN001");
  EXPECT_EQ(GetCurrentClan(Facts()).finalWave, 999);
}

TEST_F(DungeonRulesTest, NamesDungeons) {
  LocalizationManager::playerLanguage.Get() = VimoLanguage::English;
  // Level 0 gets no suffix, and higher levels are shown counted from 1, so level 2 becomes Lv.3.
  // An unknown dungeon is named by its id.
  EXPECT_EQ(GetDungeonName("D001", 0, Facts()), "1st Floor");
  EXPECT_EQ(GetDungeonName("D001", 2, Facts()), "1st Floor Lv.3");
  EXPECT_EQ(GetDungeonName("D999", 2, Facts()), "D999");
  EXPECT_EQ(DungeonChapterHelper::GetChapterName("CHAP2", Facts()), "Chapter 2");
  // With this flag the raw ids are returned, so it has to be set after the checks of the
  // translated names.
  GlobalCommon::dungeonLevelEnv = true;
  EXPECT_EQ(GetDungeonName("D001", 2, Facts()), "D001");
  EXPECT_EQ(DungeonChapterHelper::GetChapterName("CHAP2", Facts()), "CHAP2");
}

TEST_F(DungeonRulesTest, KeepsTheHighestLevelOfAFloor) {
  // The lower level comes second, so the result would be 2 if a later clear simply replaced the
  // stored level.
  for (const int level : {3, 2}) CompleteDungeon(player, "D001", level);
  EXPECT_EQ(GetCompletedDungeonLevel(player, &content.dungeons[0]), 3);
  CompleteDungeon(player, "D001", 4);
  EXPECT_EQ(GetCompletedDungeonLevel(player, &content.dungeons[0]), 4);
  // IsCompleted takes the floor's number and a level counted from 1: the stored level 4 satisfies
  // 5 but not 6.
  EXPECT_TRUE(IsCompleted(player, 1, 5));
  EXPECT_FALSE(IsCompleted(player, 1, 6));
  EXPECT_FALSE(IsCompleted(player, 2, 1));

  EXPECT_TRUE(IsDungeonLevelCompleted("D001", Facts()));
  EXPECT_FALSE(IsAllCompletedAndRewarded(player, &content.dungeons[0]));
  // Level 2 is the last of the three reward levels, and claiming it alone settles the floor. For a
  // floor without claims the claimed level is -1, since 0 would mean that the first level was
  // claimed.
  RewardDungeon(player, "D001", 2);
  EXPECT_TRUE(IsAllCompletedAndRewarded(player, &content.dungeons[0]));
  EXPECT_EQ(GetClaimedDungeonLevel(player, &content.dungeons[1]), -1);
}

TEST_F(DungeonRulesTest, CountsTheClearsOfDatedDungeons) {
  // The id decides where a clear is stored. Repeated clears of a dated dungeon raise a count,
  // whereas a floor keeps its highest level, and the floor lists must stay empty here.
  for (const char* id : {"WKLY002", "WKLY002", "CLAN001"}) {
    CompleteDungeon(player, id, 0);
    RewardDungeon(player, id, 0);
  }
  EXPECT_EQ(GetWeeklyDungeonProgress(player, "WKLY002"), 2);
  EXPECT_EQ(GetWeeklyDungeonClaimed(player, "WKLY002"), 2);
  EXPECT_EQ(player.completedClan.at(0).count, 1);
  EXPECT_EQ(GetWeeklyDungeonProgress(player, "CLAN001"), 1);
  EXPECT_EQ(GetWeeklyDungeonClaimed(player, "CLAN001"), 1);
  EXPECT_TRUE(player.completedDungeonLevels.empty() && player.rewardedDungeonLevels.empty());
}

TEST_F(DungeonRulesTest, FindsTheRewardOfTheNextClear) {
  EXPECT_EQ(NextRewardAmount("D001", 1), 2);
  RewardDungeon(player, "D001", 1);
  // Level 1 has been claimed and pays nothing again, while level 2 still pays 3. Level 3 lies
  // beyond the three rewards and gives nothing, as does an unknown dungeon.
  EXPECT_EQ(NextRewardAmount("D001", 1), 0);
  EXPECT_EQ(NextRewardAmount("D001", 2), 3);
  EXPECT_EQ(NextRewardAmount("D001", 3), 0);
  EXPECT_EQ(NextRewardAmount("D999", 0), 0);

  player.completedWeekly = {{"WKLY002", 3}};
  EXPECT_EQ(NextRewardAmount("WKLY002", 0), 15);
  // The tenth clear reaches the repeat limit, and going past it must not bring the reward back.
  for (const int clears : {10, 11}) {
    player.completedWeekly = {{"WKLY002", clears}};
    EXPECT_EQ(GetCompleteState("WKLY002", Facts()), DungeonCompleteState::CompleteFinally);
    EXPECT_EQ(NextRewardAmount("WKLY002", 0), 0);
  }
  player.completedClan = {{"CLAN001", 1}};
  EXPECT_EQ(GetCompleteState("CLAN001", Facts()), DungeonCompleteState::Clear1Times);
  EXPECT_EQ(NextRewardAmount("CLAN001", 0), 15);
  content.clanDungeons[0].repeat = 1;  // later clears earn nothing
  EXPECT_EQ(NextRewardAmount("CLAN001", 0), 0);
}

TEST_F(DungeonRulesTest, FindsUnclaimedRewards) {
  // A reward waits where the cleared level is above the claimed one: 1 against 0 for D001, but 1
  // against 1 for D002. CHAP1 is rewardable because both of its floors have been cleared, even
  // though neither has reached its top level.
  player.completedDungeonLevels = {{"D001", 1}, {"D002", 1}};
  player.rewardedDungeonLevels = {{"D001", 0}, {"D002", 1}};
  EXPECT_EQ(DungeonStageRewardsList(Facts()), (OrderedMap<int, bool>{{0, true}, {1, false}, {2, false}}));
  EXPECT_EQ(DungeonChapterHelper::DungeonChapterRewardsList(Facts()),
            (OrderedMap<int, bool>{{0, true}, {1, false}}));
  // D002 and D003, which have nothing to claim, don't appear, whereas CHAP2 is listed with false.
  EXPECT_EQ(GetRewardableEnumerate(Facts()),
            (std::vector<std::pair<std::string, bool>>{{"D001", true}, {"CHAP1", true}, {"CHAP2", false}}));
  player.rewardedChapters = {"CHAP1"};
  EXPECT_FALSE(DungeonChapterHelper::DungeonChapterRewardsList(Facts())[0]);
  EXPECT_FALSE(GetRewardableEnumerate(Facts())[1].second);
}

TEST_F(DungeonRulesTest, FindsUnclaimedRewardsOfDatedDungeons) {
  for (const Dungeon_WeeklyDungeon* dungeon :
       {FindWeeklyOrClanDungeon(content, "WKLY002"), FindWeeklyOrClanDungeon(content, "CLAN001")}) {
    // Clears of clan dungeons have a list of their own, but claims of both kinds are kept in the
    // weekly lists, as the lambda below shows.
    auto& clears = IsClan(dungeon->id) ? player.completedClan : player.completedWeekly;
    const auto waiting = [&](int cleared, int paid, bool isPrizeClaimed = false) {
      clears = {{dungeon->id, cleared}};
      player.rewardedWeekly = {{dungeon->id, paid}};
      // The flag serves as the number of copies: false empties the list and true stores the id
      // once. All three lists are replaced, so no case depends on the one before.
      player.rewardedWeeklyFinal.assign(isPrizeClaimed, dungeon->id);
      return std::string(HasUnclaimedClearReward(*dungeon, Facts()) ? "clear " : "") +
             (HasUnclaimedFinalReward(*dungeon, Facts()) ? "prize" : "");
    };
    EXPECT_EQ(waiting(0, 0), "");
    EXPECT_EQ(waiting(5, 4), "clear ");
    EXPECT_EQ(waiting(5, 5), "");
    EXPECT_EQ(waiting(10, 10), "prize");
    EXPECT_EQ(waiting(11, 10, true), "") << "there is nothing more to win";
    EXPECT_EQ(waiting(11, 9), "clear prize");
    // Thirty days later the claim period is over. The old time is put back because the loop's
    // second dungeon needs it.
    const DateTime before = std::exchange(now, now + std::chrono::days(30));
    EXPECT_EQ(waiting(11, 9), "") << "the reward has expired";
    now = before;
  }
}

TEST_F(DungeonRulesTest, ListsWeeklyRewardsByType) {
  using enum WeeklyDungeonRewardType;
  // Inside this test, None belongs to WeeklyDungeonRewardType and hides the DungeonLockedReason
  // member of the same name.
  player.completedWeekly = {{"WKLY002", 1}};
  EXPECT_EQ(WeeklyDungeonStageRewardsList(Facts())[1], RepeatReward);
  player.completedWeekly = {{"WKLY002", 10}};
  // Ten clears leave clear rewards unclaimed as well, but the final reward takes precedence.
  EXPECT_EQ(WeeklyDungeonStageRewardsList(Facts())[1], FinalReward);
  EXPECT_EQ(WeeklyDungeonStageRewardsList(Facts())[0], None);
  EXPECT_EQ(GetWeeklyDungeonRewards(content, "D001").size(), 0u) << "this isn't a weekly dungeon";
  EXPECT_EQ(GetDungeonCurrentRewards(content, "D001").size(), content.dungeons[0].rewards.size());
}

TEST_F(DungeonRulesTest, LeadsToTheNextDungeon) {
  EXPECT_EQ(GetDungeonIdToPlayNext(Facts()), "D001");
  // A floor counts as finished at level 4, not at 3, although the fixture defines just three
  // reward levels. With the three floors finished, the running weekly dungeon is next.
  player.completedDungeonLevels = {{"D001", 4}, {"D002", 3}};
  EXPECT_EQ(GetDungeonIdToPlayNext(Facts()), "D002");
  player.completedDungeonLevels = {{"D001", 4}, {"D002", 4}, {"D003", 4}};
  EXPECT_EQ(GetDungeonIdToPlayNext(Facts()), "WKLY002");
  EXPECT_EQ(GetDungeonStageIndexToPlayNext(Facts()), 1002);
  EXPECT_EQ(GetMaxStageTitle(Facts()), "3 Floor");
  content.weeklyDungeons.erase(content.weeklyDungeons.begin());
  EXPECT_EQ(GetDungeonIdToPlayNext(Facts()), "WKLY002") << "the next week's dungeon isn't open yet";
  content.weeklyDungeons.clear();
  // With nothing left to play the id is empty, and the stage index 1 is what ReadsIds expects for
  // an empty id.
  EXPECT_EQ(GetDungeonIdToPlayNext(Facts()), "");
  EXPECT_EQ(GetDungeonStageIndexToPlayNext(Facts()), 1);
}

TEST_F(DungeonRulesTest, FindsTheStageAfterTheLastClear) {
  // Weekly clears don't matter until D009 is cleared; D003 leads to 4, and D009 to 1001. From then
  // on the highest weekly number plus one is next, so WKLY007 gives 1008, but WKLY010 stays at
  // 1010.
  const struct {
    std::vector<CountableString> floors, weeklies;
    int next;
  } kCases[] = {{{}, {{"WKLY002", 1}}, 1},
                {{{"D003", 0}}, {}, 4},
                {{{"D009", 0}}, {}, 1001},
                {{{"D009", 0}}, {{"WKLY004", 1}, {"WKLY007", 1}}, 1008},
                {{{"D009", 0}}, {{"WKLY010", 1}}, 1010}};
  for (const auto& [floors, weeklies, next] : kCases) {
    player.completedDungeonLevels = floors;
    player.completedWeekly = weeklies;
    EXPECT_EQ(static_cast<int>(GetNextDungeonStage(Facts())), next);
  }
}

}  // namespace Viza
