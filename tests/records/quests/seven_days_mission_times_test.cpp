#include "fixtures/one_world.h"
#include "records/quests.h"
#include "records/quests/seven_days_mission_helper.h"

namespace Viza {
namespace {

using namespace std::chrono_literals;
using SevenDaysMissionTimes = OneWorld;

TEST_F(SevenDaysMissionTimes, RunUntilTheirLastSecond) {
  const int now = TimeHelper::NowTimestamp();
  EXPECT_TRUE(SevenDaysMissionHelper::IsLimitTimeOver(std::nullopt));
  EXPECT_FALSE(
      SevenDaysMissionHelper::IsLimitTimeOver(PlayerData_SevenDaysMission{.totalLimitTimestamp = now}));
  EXPECT_TRUE(
      SevenDaysMissionHelper::IsLimitTimeOver(PlayerData_SevenDaysMission{.totalLimitTimestamp = now - 1}));
}

TEST_F(SevenDaysMissionTimes, CountDownToTheNextDay) {
  const int now = TimeHelper::NowTimestamp();
  PlayerData_SevenDaysMission missions{
      .totalLimitTimestamp = now + 900, .day2UnlockTimestamp = now + 60, .day7UnlockTimestamp = now + 600};
  const std::pair<int, std::int64_t> cases[] = {{0, 60}, {5, 600}, {6, 900}, {7, 100'000 - now}};
  for (const auto& [lastOpenDay, seconds] : cases) {
    missions.daysTabUnlockIndex = lastOpenDay;
    EXPECT_EQ(SevenDaysMissionHelper::GetLeftSecsNextDays(missions), seconds) << lastOpenDay;
  }
}

TEST_F(SevenDaysMissionTimes, AreShortOnTheButtonAndExactInThePopup) {
  const struct {
    Ticks left;
    const char *button, *popup;
  } cases[] = {
      {500ms, "-", "-"},
      {59min + 59s, "59min", "59min 59sec"},
      {2h + 5min, "2h", "2h 5min"},
      {24h + 30min, "1 d", "1 d"},
      {51h, "2 d", "2 d 3 h"},
  };
  for (const auto& [left, button, popup] : cases) {
    EXPECT_EQ(SevenDaysMissionHelper::LobbyButtonTimeToString(left), button);
    EXPECT_EQ(SevenDaysMissionHelper::PopupTimeToString(left), popup);
  }
}

}  // namespace
}  // namespace Viza
