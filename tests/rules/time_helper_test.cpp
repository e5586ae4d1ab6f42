#include "rules/time_helper.h"

#include "fixtures/one_world.h"
#include "texts/time_texts.h"

namespace Viza {
namespace {

using namespace std::chrono_literals;
using std::chrono::days;

DateTime At(int year, unsigned month, unsigned day, Ticks time = {}) {
  return std::chrono::sys_days(std::chrono::year(year) / std::chrono::month(month) / std::chrono::day(day)) +
         time;
}

class TimeHelperTest : public OneWorld {
 protected:
  static constexpr std::int32_t kNoon = 1'700'049'600;  // 15 November 2023
  TimeHelperTest() : OneWorld({.dataFolder = {}, .virtualUtc = kNoon}) {}
};

TEST_F(TimeHelperTest, FormatsDurations) {
  const std::pair<std::string, std::string_view> cases[] = {
      {TimeHelper::ToString(days(3) + 5h), "3 d"},
      {TimeHelper::ToString(days(1) + 23h), "47 h"},
      {TimeHelper::ToString(days(1)), "24 h"},
      {TimeHelper::ToString(59min + 30s), "59min 30sec"},
      {TimeHelper::ToString(59min), "59min"},
      {TimeHelper::ToString(500ms), "-"},
      {TimeHelper::ToString(-1h), "-"},
      {TimeHelper::ToHoursMinutesString(3h + 12min), "3h 12min"},
      {TimeHelper::ToShortString(days(1)), "1 d"},
      {TimeHelper::ToShortString(12min + 5s), "12 min"},
      {TimeHelper::ToShortString(45s), "45sec"},
      {TimeHelper::GetRemainingText(25h + 3min + 4s), "01:03:04"},
      {TimeHelper::GetRemainingText(Ticks(-1)), "--:--:--"},
      {TimeHelper::ClanMessage::ToLastTime(TimeHelper::UtcNow() - 30s), "just now"},
      {TimeHelper::ClanMessage::ToLastTime(TimeHelper::UtcNow() - 3h - 12min), "3h 12min"},
      {TimeHelper::ClanMessage::ToLastTime(TimeHelper::UtcNow() - 3h), "3 h"},
      {TimeHelper::ClanMessage::ToLastTime(TimeHelper::UtcNow() - 26h), "1 d"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(TimeHelperTest, CalculatesRefreshTimesAndDayDifferences) {
  // It is exactly noon, and the refresh at noon counts as past.
  EXPECT_EQ(TimeHelper::NextRefreshTime(), At(2023, 11, 16));
  EXPECT_EQ(TimeHelper::NextDailyTime(), At(2023, 11, 16));
  EXPECT_EQ(TimeHelper::GetDayDiffThan(kNoon + 43199, kNoon + 43201), 1);
  EXPECT_EQ(TimeHelper::GetDayDiffThan(kNoon, kNoon - 86400), -1);
}

TEST_F(TimeHelperTest, DatesAreRead) {
  const DateTime oneHourAhead = TimeHelper::FromTimestamp(kNoon + 3600);
  const std::pair<std::string_view, DateTime> cases[] = {
      {"2023-05-01T10:00:00+09:00", At(2023, 5, 1, 1h)},
      {"2023-05-01T10:00Z", At(2023, 5, 1, 10h)},
      {"2023-05-01T10:00:07", At(2023, 5, 1, 10h + 7s)},
      {"2023-05-01T10:00:07.25Z", At(2023, 5, 1, 10h + 7s + 250ms)},
      {"2023-05-01T10:00", oneHourAhead},
      {"2023-02-30T10:00Z", oneHourAhead},
      {"2023-05-01T10:00:07.25Zebra", oneHourAhead},
      {"", oneHourAhead},
  };
  for (const auto& [text, expected] : cases)
    EXPECT_EQ(TimeHelper::ToDateTimeIso8601Format(text), expected) << text;
  EXPECT_EQ(TimeHelper::ToDateTime("2023-05-01T10:00:07"), At(2023, 5, 1, 10h + 7s));
  EXPECT_EQ(TimeHelper::ToDateTime("2023-05-01T10:00:07Z"), oneHourAhead);
}

}  // namespace
}  // namespace Viza
