#include "rules/waves/monster_spawner.h"

#include "fixtures/one_world.h"
#include "rules/for_debug.h"
#include "rules/title_data.h"

namespace Viza {

class MonsterSpawnerTest : public OneWorld {
 protected:
  MonsterSpawner spawner;

  void InitDungeon(DungeonWaveInfo dungeon, int level = 0) {
    spawner.Init(GameType::Online, GameMode::Dungeon,
                 std::make_shared<const DungeonWaveInfo>(std::move(dungeon)), level);
  }
  /// Returns the first letter of the monster's type and its hit points, such as "N100" for a normal one.
  /// Returns "" if no monster appears at this time.
  std::string DescribeMonsterAt(int wave, float seconds) {
    const auto spawn = spawner.GetMonster(wave, static_cast<int>(std::lround(seconds / 0.02f)));
    if (!spawn) return "";
    return std::string(NameOf(spawn->monsterType)).substr(0, 1) + std::to_string(spawn->HP);
  }
};

TEST_F(MonsterSpawnerTest, ADuelGetsHarderWithEachWave) {
  spawner.Init(GameType::Online, GameMode::Battle);
  struct Case {
    int wave;
    float total, level;
    std::int64_t hp, step, boss;
    float normal, speed, big;
  };
  for (const Case& c :
       {Case{1, 90, 10, 100, 100, 20000, 10, 14, 19}, Case{2, 80, 8, 2000, 1000, 50000, 8, 12, 17},
        Case{3, 70, 6, 14200, 2200, 120000, 6, 10, 15}, Case{5, 60, 2, 101200, 5200, 320000, 2, 6, 11},
        Case{-1, 90, 10, 100, 100, 20000, 10, 14, 19}}) {
    const WaveInfo& info = spawner.GetWaveInfo(c.wave);
    EXPECT_EQ(info.totalTime, c.total) << c.wave;
    EXPECT_EQ(info.levelTime, c.level) << c.wave;
    EXPECT_EQ(info.initialHP, c.hp) << c.wave;
    EXPECT_EQ(info.diffHP, c.step) << c.wave;
    EXPECT_EQ(info.bossHP, c.boss) << c.wave;
    EXPECT_EQ(info.spawnInterval, (std::array{c.normal, c.speed, c.big, 0.0f})) << c.wave;
  }
  EXPECT_EQ(spawner.GetWaveInfo(1).TotalTicks(), 5400);
  EXPECT_EQ(spawner.GetFinalWave(), 0);
}

TEST_F(MonsterSpawnerTest, MonstersComeAtTheirIntervals) {
  spawner.Init(GameType::Online, GameMode::Battle);
  EXPECT_EQ(DescribeMonsterAt(1, 0), "N100");
  EXPECT_EQ(DescribeMonsterAt(1, 0.02f), "");
  EXPECT_EQ(DescribeMonsterAt(1, 10), "N200");
  EXPECT_EQ(DescribeMonsterAt(1, 14), "S100");
  EXPECT_EQ(DescribeMonsterAt(1, 19), "B1000");
  EXPECT_EQ(DescribeMonsterAt(1, 90), "N1000");  // exactly at the end of the wave
  EXPECT_EQ(DescribeMonsterAt(1, 100), "");
  EXPECT_EQ(DescribeMonsterAt(3, 30), "B126000");  // a big one, although the other types are due too
}

TEST_F(MonsterSpawnerTest, CoopMonstersGrowFromWave32) {
  spawner.Init(GameType::Online, GameMode::Coop);
  struct Case {
    int wave;
    std::int64_t hp, boss;
  };
  for (const Case& c :
       {Case{1, 100, 1333}, Case{2, 250, 1333}, Case{5, 1540, 12933}, Case{10, 6490, 69600}}) {
    EXPECT_EQ(spawner.GetWaveInfo(c.wave).initialHP, c.hp) << c.wave;
    EXPECT_EQ(spawner.GetWaveInfo(c.wave).bossHP, c.boss) << c.wave;
  }
  EXPECT_EQ(spawner.GetCoeffSP(10), 4);
  EXPECT_EQ(spawner.GetCoopMonster(31, 0)->HP, spawner.GetCurrentHP(31, 0));
  EXPECT_EQ(spawner.GetCurrentHP(32, 0), 69850);
  EXPECT_EQ(spawner.GetCoopMonster(32, 0)->HP, 90805);
}

TEST_F(MonsterSpawnerTest, ADungeonWithoutItsFileHasBuiltInWaves) {
  spawner.Init(GameType::Online, GameMode::Dungeon);
  EXPECT_EQ(spawner.GetCurrentHP(2, 0), 600);
  EXPECT_EQ(spawner.GetCurrentHP(8, 0), 17850);
  EXPECT_EQ(spawner.GetWaveInfo(8).diffHP, 250);
  EXPECT_EQ(spawner.GetCurrentHP(15, 0), 76050);
  EXPECT_EQ(spawner.GetWaveInfo(15).bossScenarios, (std::vector{100, 300, 500}));
  EXPECT_EQ(spawner.GetFinalWave(), 0);
  EXPECT_TRUE(spawner.SelectBosses(2).empty());
  spawner.Init(GameType::Online, GameMode::Dungeon, nullptr, 2);
  EXPECT_EQ(spawner.GetCurrentHP(2, 0), 779);  // 600 times 1.3f, which is slightly less than 1.3
}

TEST_F(MonsterSpawnerTest, ADungeonFollowsItsFile) {
  const auto dungeon = DungeonWaveInfo::FromJson(R"({
      "hashcode": 7, "waveTime": 10, "bosses": {"3": [1, "Healer", 3], "2": [2]}, "bossScenarios": [50, 60],
      "spawnScenarios": {"1": {"25": 1, "30": "Big"}}, "initialHP": {"type": 2, "value": 101},
      "levelTime": {"type": 2, "value": 5}, "diffHP": {"type": 2, "value": 1}, "coeffSP": {"type": 2, "value": 3.9},
      "gimmickDrawing": [{"i": 1, "j": 2, "type": "Rock", "itemType": 3, "hp": 9}]})");
  ASSERT_TRUE(dungeon);
  EXPECT_EQ(dungeon->gimmickDrawing[0].itemType, ItemTypes::Soul2);
  InitDungeon(*dungeon);
  EXPECT_EQ(DescribeMonsterAt(1, 0), "");
  EXPECT_EQ(DescribeMonsterAt(1, 0.5f), "S50");
  EXPECT_EQ(DescribeMonsterAt(1, 0.6f), "B500");
  EXPECT_EQ(DescribeMonsterAt(1, 5), "");  // only the monsters in `spawnScenarios` appear in this wave
  EXPECT_EQ(DescribeMonsterAt(2, 5), "N102");
  EXPECT_EQ(spawner.GetCoeffSP(2), 3);
  EXPECT_EQ(spawner.GetFinalWave(), 3);
  EXPECT_EQ(spawner.SelectBosses(3), (std::vector{BossType::Snake, BossType::Healer, BossType::Hunter}));
  EXPECT_EQ(spawner.SelectBosses(1), std::vector{BossType::None});
  // There are three bosses, but the file only contains times for two.
  EXPECT_EQ(spawner.GetWaveInfo(3).bossScenarios, (std::vector{50, 60}));
  EXPECT_FALSE(spawner.GetBoss(3, 0));
  EXPECT_EQ(spawner.GetBoss(3, 60)->HP, 202);
  EXPECT_TRUE(spawner.GetBoss(1, 0));
  EXPECT_EQ(DungeonWaveInfo::FromJson(dungeon->ToJson())->ToJson(), dungeon->ToJson());
}

TEST_F(MonsterSpawnerTest, IgnoresInvalidLevelTimes) {
  DungeonWaveInfo dungeon = DungeonWaveInfo::Default();
  dungeon.bosses.Clear();
  dungeon.diffHP = FormulaOperand::Number(1);
  for (const double levelTime : {0.0, -1.0, 0.001, std::nan(""), 1e300}) {
    dungeon.levelTime = FormulaOperand::Number(levelTime);
    InitDungeon(dungeon);
    EXPECT_EQ(spawner.GetCurrentHP(2, 100), 600) << levelTime;
    // No normal monster appears, because `levelTime` is also their interval
    EXPECT_EQ(DescribeMonsterAt(2, 1), "") << levelTime;
    EXPECT_EQ(spawner.GetFinalWave(), 0);
  }
  TitleData::instance().Deserialize({{"constants", R"({"general": {"clt": 0}})"}});
  spawner.Init(GameType::Online, GameMode::Coop);
  EXPECT_EQ(spawner.GetCurrentHP(3, 100), 150);
}

TEST_F(MonsterSpawnerTest, TutorialAndTestGamesHaveFixedWaves) {
  spawner.Init(GameType::Tutorial, GameMode::Battle);
  EXPECT_EQ(spawner.GetWaveInfo(4).Interval(MonsterType::Normal), 1.5f);
  spawner.Init(GameType::TowerBalance, GameMode::Battle);
  EXPECT_EQ(spawner.GetWaveInfo(4).Interval(MonsterType::Normal), 0.75f);
  TowerBalanceWaveInfo::monsterDensity = TowerBalanceWaveInfo::MonsterDensity::Dense;
  EXPECT_EQ(spawner.GetWaveInfo(4).Interval(MonsterType::Normal), 0.25f);
  ForDebug::devShortWaveMode = true;
  spawner.Init(GameType::Online, GameMode::Mirror);
  EXPECT_EQ(spawner.GetTotalTime(1), 3);
}

}  // namespace Viza
