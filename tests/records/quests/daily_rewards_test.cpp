/*
 * Checks achievements, the attendance calendar and one-plus-one offers. The achievement goals and
 * the day states are computed from values passed in, while the calendar title and the offers are
 * read from the shared player and title data, which is why those tests run in the OneWorld
 * fixture. Progress is stored as a step or day index, and the expected goals, rewards and states
 * follow from it.
 */
#include "fixtures/one_world.h"
#include "player/bonus_promotion_helper.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "records/quests/achievement_helper.h"
#include "records/quests/attendance_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/products_list.h"
#include "rules/title_data.h"
#include "texts/text_table.h"

namespace Viza {

TEST(AchievementHelper, FindsTheCurrentGoalAndReward) {
  // Yields the three goals 5, 10 and 15. There are just two rewards, so the third step uses the
  // last one again.
  const AchievementItem item{.type = AchievementType::WinCount,
                             .startValue = 5,
                             .endValue = 15,
                             .increment = 5,
                             .rewardIds = {1, 2}};
  // At step 1 the goal is 5 + 5 = 10, so 9 wins aren't enough. At step 3 the achievement is
  // finished: goal and previous goal both stay at 15, and nothing is claimable despite 20 wins.
  const struct {
    int step, wins, goal, previous, rewardId, claimable;
  } kCases[] = {{0, 4, 5, 0, 1, 0},
                {0, 5, 5, 0, 1, 1},
                {1, 9, 10, 5, 2, 0},
                {2, 20, 15, 10, 2, 1},
                {3, 20, 15, 15, 2, 0}};
  for (const auto& [step, wins, goal, previous, rewardId, claimable] : kCases) {
    SCOPED_TRACE("step " + std::to_string(step) + ", wins " + std::to_string(wins));
    PlayerDataRecords player;
    player.achievement.playerAchievement["WinCount"] = step;
    player.gameProgress.Set(ProgressType::WinCount, wins);
    EXPECT_EQ(AchievementHelper::GetCurrentAchievementValues(player, item),
              (AchievementStep{goal, rewardId}));
    EXPECT_EQ(AchievementHelper::GetPrevAchievementGoal(player, item), previous);
    EXPECT_EQ(AchievementHelper::GetSatisfiedAchievementCount(player, {{item}}), claimable);
    EXPECT_EQ(AchievementHelper::IsPlayerOnAchievement(player, item), step < 3);
  }
  EXPECT_EQ(AchievementHelper::GetSatisfiedAchievementCount({}, {{{.type = AchievementType::WinCount}}}), 0);
}

TEST(AchievementHelper, HasACounterForEveryType) {
  // Goes through the enum itself, so a type added later without a progress counter makes this test
  // fail.
  for (const auto& type : kValues<AchievementType>)
    EXPECT_EQ(AchievementHelper::IsAchievementRelatedWithPlayerGameProgress(type.value),
              type.value != AchievementType::None)
        << type.name;
}

TEST(AttendanceHelper, DeterminesTheStateOfEachDay) {
  using enum AttendancenState;
  using States = std::vector<AttendancenState>;
  const Attendance week{.rewardIds = {1, 2, 3, 4, 5, 6, 7}};
  const auto states = [&](int dayIndex, bool isClaimedToday) {
    // The time passed below is 100. A refresh at 101 is still ahead, which means that today's
    // reward was claimed; a refresh at 100 is already due.
    const PlayerAttendance player{.dayIndex = dayIndex, .nextRefreshTimestamp = isClaimedToday ? 101 : 100};
    States found;
    // Day 8 lies past the seven rewards and must give None.
    for (int day = 1; day <= 8; ++day)
      found.push_back(AttendanceHelper::GetAttendancenState(week, day, player, 100));
    return found;
  };
  // Three days are claimed and today's isn't, so day 4 can be received and day 5 comes next. When
  // today's has been claimed, as in the next case, no day is available.
  EXPECT_EQ(states(3, false),
            (States{Received, Received, Received, ReceiveAvailable, NextReceiveDay, NotYet, NotYet, None}));
  EXPECT_EQ(states(4, true),
            (States{Received, Received, Received, Received, NextReceiveDay, NotYet, NotYet, None}));
  // Index 0 together with a claim today means that the last day was just claimed and the index has
  // wrapped around. The whole week is therefore shown as received, not as new.
  EXPECT_EQ(states(0, true),
            (States{Received, Received, Received, Received, Received, Received, Received, None}));
}

using DailyRewardsTest = OneWorld;

TEST_F(DailyRewardsTest, GradesRewardsByTheirValue) {
  TitleData::instance().Deserialize({{"shop", R"({
      "currencyRewards": [{"id": 1, "type": "Coin"}, {"id": 2, "type": "PlatinumTicket"}],
      "vizaRewards": [{"id": 3, "type": "Viza", "vizaType": "Joker"},
                      {"id": 4, "type": "Tower", "vizaType": "Medic"},
                      {"id": 5, "type": "Viza", "vizaType": "Fire"}],
      "kingTowerRewards": [{"id": 6, "type": "KingTower"}]})"}});
  using enum AttendanceItemTier;
  // The tier depends on the tower as well as on the reward type: Joker is Legendary, while Fire is
  // Normal. Ids that the shop doesn't contain, here 0 and 9, fall back to Normal.
  const std::pair<int, AttendanceItemTier> kTiers[] = {{1, Normal}, {2, Purple}, {3, Legendary}, {4, Purple},
                                                       {5, Normal}, {6, Yellow}, {0, Normal},    {9, Normal}};
  for (const auto& [id, tier] : kTiers)
    EXPECT_EQ(AttendanceHelper::GetAttendanceItemTier(id, TitleData::instance().shop()), tier) << id;
}

TEST_F(DailyRewardsTest, UsesTheTitleOfTheShownCalendar) {
  // No calendars are loaded yet, so the normal title is the fallback.
  EXPECT_EQ(AttendanceHelper::GetAttendanceTitle(), Texts::Get(TextKey::AttendanceType_Normal));
  TitleData::instance().Deserialize(
      {{"attendanceBundle", R"({"attendances": [{"id": 1, "type": "New"}, {"id": 2, "type": "Return"}]})"}});
  PlayerAttendance& player = PlayerData::instance().attendance;
  // The refresh is just due at this time, so the current calendar, 2, gives the title. One second
  // later it would still be ahead, and the previous calendar, 1, is shown instead.
  player = {.attendanceId = 2, .prevAttendanceId = 1, .nextRefreshTimestamp = 1'700'000'000};
  EXPECT_EQ(AttendanceHelper::GetAttendanceTitle(), Texts::Get(TextKey::AttendanceType_Return));
  player.nextRefreshTimestamp += 1;  // the previous calendar's last reward was claimed today
  EXPECT_EQ(AttendanceHelper::GetAttendanceTitle(), Texts::Get(TextKey::AttendanceType_New));
}

TEST_F(DailyRewardsTest, DoublesAProductOnce) {
  EXPECT_FALSE(BonusPromotionHelper::IsBonusPromotion());
  const std::string pack(ProductsList::diamonds[2].id);
  // The offer starts unused, and that is what makes it count. Once its single entry is marked as
  // used, the promotion as a whole is over, even though the entry is still in the list.
  PlayerData::instance().bonus_promotion = {.onePlusOne = {{.productId = pack}}};
  EXPECT_TRUE(BonusPromotionHelper::IsOnePlusOne(pack));
  EXPECT_TRUE(BonusPromotionHelper::IsBonusPromotion());
  PlayerData::instance().bonus_promotion->onePlusOne.front().used = true;
  EXPECT_FALSE(BonusPromotionHelper::IsBonusPromotion());
}

}  // namespace Viza
