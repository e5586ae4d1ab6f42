#include "battle/core/gimmicks/gimmick_base.h"
#include "battle/core/gimmicks/pick_logic.h"
#include "fixtures/battle_test.h"
#include "rules/towers/viza_type.h"
#include "rules/waves/dungeon_wave_info.h"

namespace Viza {
namespace {

using Gimmick::Types;

class GimmicksTest : public BattleTest {
 protected:
  VizaField& field = battle->Player.VizaField;

  void Install(std::vector<InstallGimmickInfo> gimmicks) {
    DungeonWaveInfo info;
    info.gimmickDrawing = std::move(gimmicks);
    field.InstallGimmickForDungeon(info);
  }
  const GimmickBase* GimmickAt(FieldPosition at) { return field.FindSlot(at)->gimmick; }
  /// Merges two dice in the slot {0, 1}. The tests place an obstacle next to it, in {1, 1}.
  void MergeNextToObstacle(int pips) {
    PlaceTower({0, 1}, VizaType::Fire, pips);
    PlaceTower({0, 4}, VizaType::Fire, pips).MergeTo(*field.GetNormalTowerFromSlot({0, 1}));
  }
};

TEST_F(GimmicksTest, RocksBreakGraduallyAndSteelByMatchingPips) {
  Install({{1, 1, Types::Rock, ItemTypes::Soul2, 2}});
  MergeNextToObstacle(5);
  ASSERT_TRUE(GimmickAt({1, 1}));
  EXPECT_EQ(GimmickAt({1, 1})->HP, 1);
  EXPECT_EQ(battle->Player.SP(), 100);
  MergeNextToObstacle(1);
  EXPECT_FALSE(GimmickAt({1, 1}));
  EXPECT_EQ(battle->Player.SP(), 100 + 300);

  Install({{1, 1, Types::SteelBlock, ItemTypes::Soul3, 3}});
  for (const int pips : {2, 4}) {
    MergeNextToObstacle(pips);
    EXPECT_TRUE(GimmickAt({1, 1})) << pips;
  }
  MergeNextToObstacle(3);
  EXPECT_FALSE(GimmickAt({1, 1}));
  EXPECT_EQ(battle->Player.SP(), 400 + 450);

  Install({{1, 1, Types::SteelBlock, ItemTypes::None, 3}});
  field.PlaceNormalTower({0, 1}, VizaType::Fire, 5, VizaCreationType::IncrementDouble);
  EXPECT_FALSE(GimmickAt({1, 1})) << "it had three pips before it got two more, so it should break the block";
}

TEST_F(GimmicksTest, AMergeHitsAllFourNeighboursAndNothingElse) {
  std::vector<InstallGimmickInfo> rocks;
  for (int column = 0; column < 3; ++column)
    for (const int row : {0, 2}) rocks.push_back({row, column, Types::Rock, ItemTypes::None, 3});
  Install(rocks);
  PlaceTower({1, 1}, VizaType::Fire);
  PlaceTower({1, 2}, VizaType::Fire).MergeTo(*field.GetNormalTowerFromSlot({1, 1}));
  std::vector<int> hp;
  for (int column = 0; column < 3; ++column)
    for (const int row : {0, 2}) hp.push_back(GimmickAt({row, column})->HP);
  EXPECT_EQ(hp, (std::vector{3, 3, 2, 2, 3, 3}));
}

TEST_F(GimmicksTest, SummonedDieTakesTheBrokenObstaclesSlot) {
  for (const VizaField::Slot& slot : field.VizaSlots())
    if (slot.position != FieldPosition{1, 1}) PlaceTower(slot.position, VizaType::Digital, 2);
  Install({{1, 1, Types::Rock, ItemTypes::Summon, 1}});
  PlaceTower({0, 1}, VizaType::Fire);
  PlaceTower({0, 0}, VizaType::Fire);
  EXPECT_EQ(field.GetTotalObjectCount(), 15);
  field.GetNormalTowerFromSlot({0, 0})->MergeTo(*field.GetNormalTowerFromSlot({0, 1}));
  const NormalTowerBase* given = field.GetNormalTowerFromSlot({1, 1});
  ASSERT_TRUE(given) << "the new tower should take the obstacle's slot, the only free one";
  EXPECT_EQ(given->dotCount, 1);
}

TEST_F(GimmicksTest, EraseItemTakesPipsFromTheOpponent) {
  battle->Opponent.VizaField.PlaceNormalTower({2, 2}, VizaType::Fire, 4, VizaCreationType::Default);
  Install({{1, 1, Types::Rock, ItemTypes::Erase, 1}});
  MergeNextToObstacle(1);
  EXPECT_EQ(battle->Player.Support.size(), 2u);
  RunFrames(50 * 3);
  EXPECT_EQ(battle->Opponent.VizaField.GetNormalTowerFromSlot({2, 2})->dotCount, 2);
}

TEST_F(GimmicksTest, WavesAddObstaclesOnlyToFreeSlots) {
  const Gimmick::PickArguments pick{.Random = Gimmick::SeededRandom(5), .WaveNumber = 2, .Trophy = 8'000};
  const auto install = [&](int wave, bool isSkipped = false) {
    Gimmick::PickArguments next = pick;
    next.WaveNumber = wave;
    next.IsSkip = isSkipped;
    for (Player* side : battle->sides) side->VizaField.InstallGimmickForBattle(next);
    return field.GetTotalObjectCount();
  };
  EXPECT_EQ(install(2), 0);
  EXPECT_EQ(install(5, true), 0);
  const int first = install(1);
  EXPECT_GT(first, 0);
  const int later = install(3) - first;
  EXPECT_TRUE(later == 1 || later == 2) << later;
  for (const VizaField::Slot& slot : field.VizaSlots()) {  // both boards must have the same obstacles
    const GimmickBase* twin = battle->Opponent.VizaField.FindSlot(slot.position)->gimmick;
    ASSERT_EQ(slot.gimmick != nullptr, twin != nullptr);
    if (twin) EXPECT_TRUE(twin->HP == slot.gimmick->HP && twin->ItemType == slot.gimmick->ItemType);
  }
  for (const VizaField::Slot& slot : field.VizaSlots())
    if (slot.IsEmpty() && field.GetTotalObjectCount() < 14) PlaceTower(slot.position, VizaType::Fire);
  for (int wave = 4; wave < 8; ++wave) EXPECT_EQ(install(wave), 15);
}

TEST(PickLogicTest, ObstaclesDependOnTierAndBoss) {
  using namespace Gimmick;
  struct Case {
    int trophy;
    BossType boss;
  };
  const auto countPicks = [](Case one) {
    PickArguments pick{.Random = SeededRandom(1), .BossType = one.boss, .Trophy = one.trophy};
    std::map<std::pair<Types, int>, std::map<ItemTypes, int>> seen;
    for (int i = 0; i < 20'000; ++i) {
      const Types type = PickLogic::GetType(pick);
      const int hp = PickLogic::GetHP(pick, type);
      ++seen[{type, hp}][PickLogic::GetItemType(pick, hp)];
    }
    return seen;
  };
  using enum ItemTypes;
  for (const auto& [what, items] : countPicks({600, BossType::Snake})) {  // tier 3
    EXPECT_EQ(what.first, Types::Rock);
    for (const auto& [item, count] : items)
      EXPECT_TRUE(item == None || item == Shuriken || item == static_cast<ItemTypes>(what.second + 1));
  }
  const auto high = countPicks({8'000, BossType::Snake});
  const auto& steel = high.at({Types::SteelBlock, 1});
  int all = 0;
  for (const auto& [item, count] : steel) all += count;
  EXPECT_NEAR(steel.at(None) / double(all), 0.25, 0.03);
  EXPECT_NEAR(steel.at(Summon) / double(all), 0.75 * 0.61 + 0.2 * 0.39, 0.03)
      << "the Snake should make Summon items more likely";
  EXPECT_TRUE(high.contains({Types::Rock, 3}) && high.contains({Types::SteelBlock, 4}));
  int rocks = 0;
  for (const auto& [what, items] : high)
    if (what.first == Types::Rock)
      for (const auto& [item, count] : items) rocks += count;
  EXPECT_NEAR(rocks / 20'000.0, 46 / 103.0, 0.01) << "all other obstacles should be steel";
}

}  // namespace
}  // namespace Viza
