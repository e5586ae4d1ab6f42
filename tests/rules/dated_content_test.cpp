#include "rules/dated_content.h"

#include "rules/dungeons/dungeon.h"
#include "rules/ranks/season.h"
#include "worlds/one_world.h"

namespace Viza {

class DatedContentTest : public OneWorld {
 protected:
  static constexpr int kDay = 86400;
  static constexpr int kStart = 1'696'204'800;  // 2023-10-02
};

TEST_F(DatedContentTest, SeasonsFollowOnEachOther) {
  const auto numberAt = [](int now) {
    Season season{.number = 3, .displayNumber = 1, .startTimestamp = kStart, .endCooltimeSeconds = 7 * kDay};
    season.tiers = {{}, {.takeUnlockSeconds = 3 * kDay}};
    DatedContent::Renew(season, now);
    EXPECT_EQ(season.displayNumber, season.number - 2);
    EXPECT_EQ(season.startTimestamp, kStart + (season.number - 3) * 10 * kDay);
    return season.number;
  };
  EXPECT_EQ(numberAt(kStart - kDay), 3);
  EXPECT_EQ(numberAt(kStart + 10 * kDay - 1), 3);
  EXPECT_EQ(numberAt(kStart + 10 * kDay), 4);
  EXPECT_EQ(numberAt(kStart + 1000 * kDay), 103);
}

TEST_F(DatedContentTest, WeeklyDungeonsTakeTurnsForEver) {
  const auto idsAt = [](int now) {
    Dungeon dungeon;
    dungeon.weeklyDungeons.resize(3);
    const std::array dates{"2023-10-02T00:00Z", "2023-10-09T00:00Z", "2023-10-16T00:00Z",
                           "2023-10-23T00:00Z"};
    for (std::size_t i = 0; i < 3; ++i) {
      dungeon.weeklyDungeons[i].id = "WKLY00" + std::to_string(i + 1);
      dungeon.weeklyDungeons[i].startDate = dates[i];
      dungeon.weeklyDungeons[i].endDate = dates[i + 1];
    }
    DatedContent::Renew(dungeon, now);
    std::string text;
    for (const Dungeon_WeeklyDungeon& weekly : dungeon.weeklyDungeons)
      text += weekly.id + " " + weekly.startDate + "\n";
    return text;
  };
  EXPECT_EQ(idsAt(kStart + 14 * kDay - 1),
            "WKLY001 2023-10-02T00:00Z\nWKLY002 2023-10-09T00:00Z\nWKLY003 2023-10-16T00:00Z\n");
  EXPECT_EQ(idsAt(kStart + 14 * kDay),
            "WKLY002 2023-10-09T00:00Z\nWKLY003 2023-10-16T00:00Z\nWKLY004 2023-10-23T00:00:00Z\n");
  EXPECT_EQ(idsAt(kStart + 7 * 100 * kDay),
            "WKLY100 2025-08-25T00:00:00Z\nWKLY101 2025-09-01T00:00:00Z\nWKLY102 2025-09-08T00:00:00Z\n");
}

TEST_F(DatedContentTest, ADungeonPlaysTheWavesOfItsTemplate) {
  Dungeon authored;
  authored.weeklyDungeons.resize(4);
  authored.clanDungeons.resize(2);
  EXPECT_EQ(DatedContent::TemplateOf(authored, "WKLY004"), "WKLY004");
  EXPECT_EQ(DatedContent::TemplateOf(authored, "WKLY1001"), "WKLY001");
  EXPECT_EQ(DatedContent::TemplateOf(authored, "CLAN012"), "CLAN002");
}

}  // namespace Viza
