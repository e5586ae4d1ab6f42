#include "rules/dated_content.h"

#include "engine/format.h"
#include "fixtures/one_world.h"
#include "rules/dungeons/dungeon_helper.h"

namespace Viza {

class DatedContentTest : public OneWorld {
 protected:
  static constexpr int kDay = 86400;
  static constexpr int kStart = 1'696'204'800;
  static constexpr std::chrono::sys_days kMonday{std::chrono::year(2023) / 10 / 2};  // the date of kStart
};

/// Returns one dungeon per week, beginning on `monday`.
static std::vector<Dungeon_WeeklyDungeon> MakeWeeklyDungeons(std::chrono::sys_days monday, int count,
                                                             int finalWave) {
  std::vector<Dungeon_WeeklyDungeon> dungeons(static_cast<std::size_t>(count));
  const auto date = [&](int week) {
    const std::chrono::year_month_day day(monday + std::chrono::weeks(week));
    return Format("{0}-{1:00}-{2:00}T00:00Z", static_cast<int>(day.year()),
                  static_cast<unsigned>(day.month()), static_cast<unsigned>(day.day()));
  };
  for (int week = 0; Dungeon_WeeklyDungeon & each : dungeons) {
    each.finalWave = finalWave;
    each.startDate = date(week);
    each.endDate = date(++week);
    each.id = Format("WKLY{0:D3}", week);
  }
  return dungeons;
}

TEST_F(DatedContentTest, SeasonsFollowEachOther) {
  const auto getSeasonNumberAt = [](int now) {
    Season season{.number = 3, .displayNumber = 1, .startTimestamp = kStart, .endCooltimeSeconds = 7 * kDay};
    season.tiers = {{}, {.takeUnlockSeconds = 3 * kDay}};
    BegunContent begun;
    DatedContent::Update(season, begun, now);
    EXPECT_EQ(season.displayNumber, season.number - 2);
    EXPECT_EQ(season.startTimestamp, kStart + (season.number - 3) * 10 * kDay);
    return season.number;
  };
  EXPECT_EQ(getSeasonNumberAt(kStart - kDay), 3);
  EXPECT_EQ(getSeasonNumberAt(kStart + 10 * kDay - 1), 3);
  EXPECT_EQ(getSeasonNumberAt(kStart + 10 * kDay), 4);
  EXPECT_EQ(getSeasonNumberAt(kStart + 1000 * kDay), 103);
}

/// The operators edit the season in the content while it is running. It must keep its name, number and first
/// day.
TEST_F(DatedContentTest, ARunningSeasonKeepsItsContent) {
  const Season first{.number = 3,
                     .displayNumber = 1,
                     .name = "first",
                     .startTimestamp = kStart,
                     .endCooltimeSeconds = 10 * kDay,
                     .tiers = {{}}};
  Season other = first, ahead = first;
  other.name = "other";
  ahead.name = "ahead";
  ahead.number = 30;
  ahead.startTimestamp = kStart + 35 * kDay;
  const struct {
    int day;
    const Season& written;
    std::string served;  // the season's name, its number, and the days on which it begins and ends
  } steps[] = {{1, first, "first 3: 0-10"},   {2, other, "first 3: 0-10"},   {10, other, "other 4: 10-20"},
               {21, first, "first 5: 20-30"}, {22, ahead, "first 5: 20-35"}, {23, first, "first 5: 20-30"},
               {24, ahead, "first 5: 20-35"}, {34, ahead, "first 5: 20-35"}, {35, ahead, "ahead 6: 35-45"},
               {36, first, "ahead 6: 35-45"}, {45, first, "first 7: 45-55"}, {-9, first, "first 3: 0-10"},
               {46, other, "first 7: 45-55"}};
  BegunContent begun;
  for (const auto& [day, written, served] : steps) {
    Season season = written;
    DatedContent::Update(season, begun, kStart + day * kDay);
    const int begin = season.startTimestamp - kStart,
              end = TimeHelper::ToTimestamp(season.EndDate()) - kStart;
    EXPECT_EQ(Format("{0} {1}: {2}-{3}", season.name, season.number, begin / kDay, end / kDay), served)
        << "day " << day;
  }
}

/// Some of the dates that the operators write are in the past. The current season must then go on until its
/// regular end, or until the end that was announced before.
TEST_F(DatedContentTest, NoSeasonBeginsInThePast) {
  const struct {
    int day, written;
    std::string served;  // the season's number, and the days on which it begins and ends
  } steps[] = {{1, 0, "3: 0-10"},
               {4, 2, "3: 0-10"},
               {5, 7, "3: 0-7"},
               {6, 2, "3: 0-10"},
               {10, 2, "4: 10-20"},
               {12, 35, "4: 10-35"},
               {30, 28, "4: 10-35"},
               {31, 0, "4: 10-35"},
               {32, 36, "4: 10-36"},
               {36, 36, "5: 36-46"},
               {40, 44, "5: 36-44"},
               // Season 6 begins on day 44, although there is no step on that day.
               {45, 44, "6: 44-54"},
               {90, 44, "7: 84-94"},
               {91, 44, "7: 84-94"},
               {55, 44, "7: 54-64"}};
  BegunContent begun;
  for (const auto& [day, written, served] : steps) {
    Season season{.number = 3, .startTimestamp = kStart + written * kDay, .endCooltimeSeconds = 10 * kDay};
    season.tiers = {{}};
    DatedContent::Update(season, begun, kStart + day * kDay);
    const int begin = season.startTimestamp - kStart,
              end = TimeHelper::ToTimestamp(season.EndDate()) - kStart;
    EXPECT_EQ(Format("{0}: {1}-{2}", season.number, begin / kDay, end / kDay), served) << "day " << day;
  }
}

TEST_F(DatedContentTest, WeeklyDungeonsRepeatForever) {
  const auto describeDungeonsAt = [](int now) {
    Dungeon dungeon;
    dungeon.weeklyDungeons = MakeWeeklyDungeons(kMonday, 3, 20);
    BegunContent begun;
    DatedContent::Update(dungeon, begun, now);
    std::string text;
    for (const Dungeon_WeeklyDungeon& weekly : dungeon.weeklyDungeons)
      text += weekly.id + " " + weekly.startDate + " " + weekly.waves + "\n";
    return text;
  };
  EXPECT_EQ(describeDungeonsAt(kStart + 14 * kDay - 1),
            "WKLY001 2023-10-02T00:00Z \nWKLY002 2023-10-09T00:00Z \nWKLY003 2023-10-16T00:00Z \n");
  EXPECT_EQ(describeDungeonsAt(kStart + 14 * kDay),
            "WKLY002 2023-10-09T00:00Z \nWKLY003 2023-10-16T00:00Z \nWKLY004 2023-10-23T00:00:00Z WKLY001\n");
  EXPECT_EQ(describeDungeonsAt(kStart + 7 * 100 * kDay),
            "WKLY100 2025-08-25T00:00:00Z WKLY001\nWKLY101 2025-09-01T00:00:00Z WKLY002\n"
            "WKLY102 2025-09-08T00:00:00Z WKLY003\n");
}

TEST_F(DatedContentTest, RepeatedDungeonsKeepTheirIdPrefix) {
  Dungeon dungeon;
  dungeon.weeklyDungeons = MakeWeeklyDungeons(kMonday, 1, 20);
  dungeon.weeklyDungeons[0].id = "EVENT001";
  BegunContent begun;
  DatedContent::Update(dungeon, begun, kStart + 7 * kDay);
  EXPECT_EQ(dungeon.weeklyDungeons.back().id, "EVENT002");
}

/// In the third week, the operators replace the dungeons from the next Monday on. A dungeon that has begun
/// must stay until its rewards can no longer be claimed.
TEST_F(DatedContentTest, ADungeonThatHasBegunStaysUntilItsRewardsAreClaimed) {
  BegunContent begun;
  const auto at = [&](int day, std::vector<Dungeon_WeeklyDungeon> written) {
    Dungeon dungeon;
    dungeon.weeklyDungeons = std::move(written);
    DatedContent::Update(dungeon, begun, kStart + day * kDay);
    std::string text;
    for (const Dungeon_WeeklyDungeon& each : dungeon.weeklyDungeons)
      text += Format("{0} {1} {2} {3}, ", each.id, each.startDate.substr(5, 5), each.finalWave, each.waves);
    return text;
  };
  const auto old = MakeWeeklyDungeons(kMonday, 4, 20),
             rewritten = MakeWeeklyDungeons(kMonday + std::chrono::weeks(3), 2, 30);
  at(16, old);
  EXPECT_EQ(at(17, rewritten),
            "WKLY002 10-09 20 , WKLY003 10-16 20 , WKLY004 10-23 30 WKLY001, WKLY005 10-30 30 WKLY002, ");
  EXPECT_EQ(at(22, rewritten), "WKLY003 10-16 20 , WKLY004 10-23 30 WKLY001, WKLY005 10-30 30 WKLY002, ");
  EXPECT_EQ(at(36, rewritten), "WKLY005 10-30 30 WKLY002, WKLY006 11-06 30 WKLY001, ");
  EXPECT_EQ(at(60, {}), "");
  EXPECT_EQ(at(63, MakeWeeklyDungeons(kMonday + std::chrono::weeks(9), 1, 40)),
            "WKLY006 11-06 30 WKLY001, WKLY007 12-04 40 WKLY001, ")
      << "the old dungeon should keep its number, and run until the new one begins";
}

TEST_F(DatedContentTest, TemporaryClockErrorsKeepTheRunningDungeon) {
  BegunContent begun;
  const auto at = [&](int day) {
    Dungeon dungeon;
    dungeon.weeklyDungeons = MakeWeeklyDungeons(kMonday, 4, 20);
    DatedContent::Update(dungeon, begun, kStart + day * kDay);
    const auto running = std::ranges::find_if(dungeon.weeklyDungeons, [&](const auto& each) {
      return DungeonHelper::IsProcessingWeeklyDungeon(&each, TimeHelper::FromTimestamp(kStart + day * kDay));
    });
    return running->id + running->endDate;
  };
  const std::string before = at(16);
  EXPECT_NE(at(416), before);
  EXPECT_EQ(at(16), before);
}

TEST_F(DatedContentTest, AWeeklyDungeonRunsUntilTheNextBegins) {
  BegunContent begun;
  const auto at = [&](int day, int firstWeek, const char* time = "T00:00Z") {
    Dungeon dungeon;
    dungeon.weeklyDungeons = MakeWeeklyDungeons(kMonday + std::chrono::weeks(firstWeek), 1, 20);
    dungeon.weeklyDungeons[0].startDate.replace(10, 7, time);
    DatedContent::Update(dungeon, begun, kStart + day * kDay);
    std::string text;
    for (const Dungeon_WeeklyDungeon& each : dungeon.weeklyDungeons)
      text += Format("{0} {1}-{2}, ", each.id, each.startDate.substr(5, 5), each.endDate.substr(5, 5));
    return text;
  };
  EXPECT_EQ(at(1, 0), "WKLY001 10-02-10-09, ");
  EXPECT_EQ(at(2, 5), "WKLY001 10-02-11-06, WKLY002 11-06-11-13, ");
  EXPECT_EQ(at(20, 4), "WKLY001 10-02-10-30, WKLY002 10-30-11-06, ") << "the operators have changed the date";
  for (const int day : {28, 34})
    EXPECT_EQ(at(day, 4), "WKLY001 10-02-10-30, WKLY002 10-30-11-06, ") << "players can still claim rewards";
  EXPECT_EQ(at(35, 4), "WKLY002 10-30-11-06, WKLY003 11-06-11-13, ")
      << "the only written dungeon should be repeated";
  EXPECT_EQ(at(43, 4), "WKLY003 11-06-11-13, WKLY004 11-13-11-20, ");
  EXPECT_EQ(at(73, 12), "WKLY004 11-13-12-25, WKLY005 12-25-01-01, ");
  for (const int day : {73, 74})
    EXPECT_EQ(at(day, 4), "WKLY004 11-13-12-18, ")
        << "the operators have withdrawn the date, so the dungeon should end with this week";
  for (int start = 0; start < 2; ++start)
    EXPECT_EQ(at(84, 12, "T12:00Z"), "WKLY004 11-13-12-25, WKLY005 12-25-01-01, ")
        << "the next dungeon only begins at noon";
}

}  // namespace Viza
