#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <set>

#include "engine/strict_json.h"
#include "rules/constants/battle.h"
#include "rules/constants/board.h"
#include "rules/dated_content.h"
#include "rules/player_types.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "rules/waves/dungeon_wave_info.h"
#include "rules/waves/formula_json.h"
#include "services/content_rules.h"
#include "services/served_title_data.h"
#include "services/service_tables.h"
#include "texts/texts.h"
#include "worlds/one_world.h"

namespace Viza {

namespace {

std::string ReadFile(const std::string& path) {
  std::ifstream file(path);
  EXPECT_TRUE(file) << path;
  return {std::istreambuf_iterator<char>(file), {}};
}

std::string Content(const std::string& name) {
  return ReadFile(std::string(ASSETS_SOURCE "/content/") + name);
}
std::string WaveFile(const std::string& name) {
  return ReadFile(std::string(ASSETS_BUILT "/content/waveInfo/") + name);
}

}  // namespace

class ContentTest : public OneWorld {
 protected:
  ContentTest() {
    const ServedTitleData served(ASSETS_SOURCE "/content/titledata");
    OrderedMap<std::string, std::string> texts;
    for (const auto& [key, text] : served.Texts()) texts[key] = text;
    title.Deserialize(texts);
    tables.Read(ASSETS_SOURCE "/content");
  }

  TitleData& title = TitleData::instance();
  ServiceTables tables;
};

/// The services don't start with any of it.
TEST_F(ContentTest, HoldsNoMistakes) {
  const auto wavesOf = [](std::string_view dungeon) {
    return DungeonWaveInfo::FromJson(WaveFile("wave_info_" + std::string(dungeon) + ".json"));
  };
  EXPECT_THAT(FindMistakes(title, tables, wavesOf), testing::IsEmpty());
}

TEST_F(ContentTest, EveryRewardExistsOnce) {
  const Shop& shop = title.shop();
  EXPECT_EQ(shop.all.size(), shop.currencyRewards.size() + shop.vizaRewards.size() +
                                 shop.kingTowerRewards.size() + shop.chestRewards.size() +
                                 shop.emoticonRewards.size());
  for (const ChestReward& chest : shop.chestRewards)
    EXPECT_TRUE(ChestTypeHelper::IsChest(chest.type)) << chest.id;
  for (const Attendance& calendar : title.attendanceBundle().attendances)
    EXPECT_LE(calendar.rewardIds.size(), 28U) << calendar.id;
  for (const AchievementItem& item : title.achievement().achievements) {
    const std::string name(NameOf(item.type));
    EXPECT_EQ(title.achievement().Find(item.type), &item) << name << " is there twice";
    EXPECT_GT(item.Organized().size(), 5U) << name;
  }
}

/// Some kinds of goals have no text in any language.
TEST_F(ContentTest, EveryGoalHasWords) {
  for (const MainQuest& quest : title.questBundle().mainQuests)
    EXPECT_NE(Texts::questTypeToStringMap[quest.type], "") << "main quest " << quest.id;
  for (const AchievementItem& item : title.achievement().achievements)
    EXPECT_NE(Texts::achievementTypeToStringMap[item.type], "") << NameOf(item.type);
}

TEST_F(ContentTest, EveryChestExistsAndIsNeverEmpty) {
  const Garage& garage = title.garage();
  for (const ChestItem& chest : garage.chestItems) {
    const auto isCertain = [](const TowerChance& entry) {
      return entry.chance >= 100 || (!entry.lvChances.empty() && std::ranges::min(entry.lvChances) >= 100);
    };
    EXPECT_TRUE(std::ranges::any_of(chest.towers, isCertain) || chest.id == "dailyGift") << chest.id;
  }
  for (const auto& [type, name] : kValues<ChestType>) {
    if (type == ChestType::None || type >= ChestType::SeasonCommon) continue;
    const auto isOfType = [type = type](const ChestItem& chest) {
      return ChestTypeHelper::GetChestType(chest.id) == type;
    };
    EXPECT_TRUE(std::ranges::any_of(garage.chestItems, isOfType)) << name;
  }
  ASSERT_FALSE(garage.quoriChestItems.empty());
  EXPECT_EQ(garage.quoriChestItems[0].chestId, "card");  // its place on the screen
  std::set<int> steps;
  for (const GarageTrophyReward& step : garage.trophyRewards) {
    EXPECT_TRUE(steps.insert(step.trophy).second) << step.trophy;
    EXPECT_EQ(step.type == RewardType::Viza, step.towerType != VizaType::None) << step.trophy;
    EXPECT_EQ(step.type == RewardType::KingTower, step.kingTowerType != KingTowerType::None) << step.trophy;
  }
}

TEST_F(ContentTest, RanksAreRewarded) {
  const Leaderboard& board = title.leaderboard();
  const auto check = [&](const std::string& name, const std::vector<LeaderboardGroupItem>& bands) {
    EXPECT_TRUE(std::ranges::is_sorted(bands, {}, &LeaderboardGroupItem::position)) << name;
  };
  for (const LeaderboardGroup& group : board.group) check(group.group, group.reward);
  for (int tier = 1; tier <= 18; ++tier)
    EXPECT_FALSE(board.GetGroupReward("tr" + std::to_string(tier), 20).empty()) << tier;
  EXPECT_FALSE(board.GetGroupReward("default", 20).empty());
  check("season", board.season.reward);
  check("beginner_season", board.beginner_season.reward);
  for (const LeaderboardGroup& group : board.weekly) check(group.group, group.reward);
}

TEST_F(ContentTest, EveryDungeonHasItsWaves) {
  const Dungeon& dungeon = title.dungeon();
  const auto versions = ReadJson<OrderedMap<std::string, int>>(WaveFile("wave_info_hashcodes.json"));
  ASSERT_TRUE(versions);
  const auto check = [&](const auto& record) {
    const std::string text = WaveFile("wave_info_" + record.id + ".json");
    std::string problem;
    const auto waves = DungeonWaveInfo::FromJson(text, &problem);
    ASSERT_TRUE(waves) << record.id << ": " << problem;
    ReadStrictly<DungeonWaveInfo>(text, record.id);
    EXPECT_GT(versions->Find(record.id) ? *versions->Find(record.id) : 0, 0) << record.id;
    for (int wave = 1; wave <= record.finalWave; ++wave) {
      const WaveInfo info = waves->Get(wave, 0);
      EXPECT_GT(info.initialHP, wave > 1 ? waves->Get(wave - 1, 0).initialHP : 0) << record.id << " " << wave;
      EXPECT_GT(info.levelTime, 0.02f) << record.id;
      EXPECT_LE(waves->bosses.Contains(wave) ? waves->Bosses(wave).size() : 0, waves->bossScenarios->size());
    }
    std::set<std::pair<int, int>> places;
    const auto place = [&](const auto& thing) {
      EXPECT_TRUE(thing.i >= 0 && thing.i < Constants::vizaFieldRow && thing.j >= 0 &&
                  thing.j < Constants::vizaFieldColumn && places.insert({thing.i, thing.j}).second)
          << record.id << " " << thing.i << ", " << thing.j;
    };
    for (const InstallGimmickInfo& gimmick : waves->gimmickDrawing) {
      place(gimmick);
      if (gimmick.type == Gimmick::Types::SteelBlock)
        EXPECT_LT(gimmick.hp, Constants::maxDotCount) << record.id << ": no merge breaks it";
      using enum ItemTypes;
      for (const ItemTypes forOpponents : {Shuriken, Erase, Change, ChangeWithNSEW})
        EXPECT_NE(gimmick.itemType, forOpponents) << record.id << ": there is only a partner";
    }
    for (const InstallTowerInfo& tower : waves->towerDrawing) place(tower);
  };
  for (const Dungeon_Dungeon& record : dungeon.dungeons) {
    check(record);
    EXPECT_EQ(record.levelRewards.size(), static_cast<std::size_t>(Constants::MaxDungeonStageLevelCount));
  }
  const auto checkDated = [&](const Dungeon_WeeklyDungeon& record) {
    check(record);
    EXPECT_EQ(std::ranges::count(title.leaderboard().weekly, record.rewardId, &LeaderboardGroup::group), 1);
  };
  std::ranges::for_each(dungeon.weeklyDungeons, checkDated);
  std::ranges::for_each(dungeon.clanDungeons, checkDated);
  std::size_t inChapters = 0;
  for (const Dungeon_Chapter& chapter : dungeon.chapters) {
    for (const std::string& id : chapter.dungeonIds)
      inChapters += static_cast<std::size_t>(std::ranges::count(dungeon.dungeons, id, &Dungeon_Dungeon::id));
  }
  EXPECT_EQ(inChapters, dungeon.dungeons.size());
}

TEST_F(ContentTest, SomethingRunsAtAnyTime) {
  for (const int now : {1'700'000'000, 1'798'000'000, 2'100'000'000}) {
    World later({.dataFolder = {}, .virtualUtc = now});
    const World::Scope scope(later);
    Season season = title.season();
    DatedContent::Renew(season, now);
    EXPECT_TRUE(TimeHelper::OngoingUtcNow(season.StartDate(), season.EndDate())) << now;
    Dungeon dungeon = title.dungeon();
    DatedContent::Renew(dungeon, now);
    EXPECT_TRUE(dungeon.HasOngoingWeekly()) << now;
    EXPECT_TRUE(dungeon.HasOngoingClan()) << now;
  }
}

TEST_F(ContentTest, GachaChancesAddUp) {
  for (const GachaInfo* gacha : {&title.gacha().quorin, &title.gacha().platinum, &title.gacha().legendary}) {
    float sum = 0;
    for (const RarityDistribution& share : gacha->probDists) sum += share.p;
    EXPECT_FLOAT_EQ(sum, 1);
    EXPECT_EQ(gacha->costs.at(0).amount, 1);
  }
}

TEST_F(ContentTest, TheServicesHaveTheirTables) {
  for (const auto* pool : {&tables.quests.daily, &tables.quests.weekly}) {
    std::set<NewQuestType> types;
    for (const QuestTemplate& quest : *pool) types.insert(quest.type);
    EXPECT_EQ(types.size(), kValues<NewQuestType>.size() - 1);
  }
  const PlayerData_SevenDaysMission& missions = tables.sevenDaysMission;
  EXPECT_EQ(missions.daysTabList.size(), 7U);
  int points = 0;
  for (const auto& day : missions.daysTabList)
    for (const SevenDaysMission_MissionInfo& mission : day) points += mission.missionPoint;
  EXPECT_EQ(points, missions.mainReward.maxStepPoint);
  for (const auto& [name, mail] : tables.mails) {
    EXPECT_EQ(mail.title.Size(), 10U) << name;
    EXPECT_EQ(mail.message.Size(), 10U) << name;
  }
}

TEST_F(ContentTest, TheContentServerHasItsFiles) {
  EXPECT_EQ(std::ranges::count(Content("version/version_info"), '\n'), 2);
  EXPECT_EQ(ParseJson(Content("mode/mode")).problem, "");
  for (const std::string& picture : title.season().banner.ToArray())
    EXPECT_TRUE(picture.empty() ||
                std::filesystem::exists(ASSETS_BUILT "/pictures/remote/" + picture + ".png"))
        << picture;
  std::set<int> games;
  for (const SealedContents& row : tables.sealedContents.data)
    EXPECT_TRUE(games.insert(row.GamePlayedToUnseal).second) << "two features would open at once";
}

}  // namespace Viza
