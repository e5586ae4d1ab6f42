#include "worlds/battle_test.h"

namespace Viza {
namespace {

using enum VizaType;

/// What hits deal at class level 1 and power-up 1. A critical one deals the same here.
class DealerTest : public BattleTest {
 protected:
  static constexpr Hand kHand{Fire, Digital, Boxer, Boomerang, Railgun};
  DealerTest() : BattleTest(GameMode::Battle, GameState::Boss, kHand) {
    for (const VizaType type : kHand) SetLevel(type, 1);
    own.CriticalDamage = 100;
  }
  /// Monsters on the path, the foremost first; they stand still.
  std::vector<Monster*> Spawn(std::int64_t hp, const std::vector<float>& distances) {
    std::vector<Monster*> monsters;
    for (const float distance : distances) monsters.push_back(&BattleTest::Spawn(hp, distance));
    Frames();
    return monsters;
  }
  /// What each has lost.
  static std::vector<std::int64_t> Losses(const std::vector<Monster*>& monsters) {
    std::vector<std::int64_t> losses;
    for (const Monster* monster : monsters) losses.push_back(monster->fullHP - monster->HP);
    return losses;
  }
  using Numbers = std::vector<std::int64_t>;
};

TEST_F(DealerTest, AHitOfSplashingKindsHurtsEverybodyAround) {
  struct Case {
    VizaType type;
    Numbers losses;
  };
  const Case cases[]{{VizaType::Fire, {40 + 30, 30, 0}},
                     {VizaType::Digital, {30 + 30, 30, 0}},
                     {VizaType::Inferno, {35 + 17, 17, 0}},
                     {VizaType::Thermo, {500 + 100, 100, 0}}};
  for (const auto& [type, losses] : cases) {
    const auto monsters = Spawn(10'000, {3, 2.5f, 1});
    Place({0, 0}, type).Attack(*monsters[0], 1, monsters[0]->Position());
    EXPECT_EQ(Losses(monsters), losses) << NameOf(type);
    for (Monster* monster : monsters) monster->Remove();
  }
}

TEST_F(DealerTest, AgeMakesInfernoHotterAndThermoCooler) {
  const NormalTowerBase &inferno = Place({0, 0}, VizaType::Inferno),
                        &thermo = Place({0, 1}, VizaType::Thermo);
  Frames(45 * 50);
  EXPECT_EQ(inferno.GetDamage(1), 35 + 160 * 45 / 120);
  EXPECT_EQ(thermo.GetDamage(1), 275);
  Frames(80 * 50);
  EXPECT_EQ(inferno.GetDamage(1), 35 + 160);
  EXPECT_EQ(thermo.GetDamage(1), 50);
}

TEST_F(DealerTest, AnArrowCarriesOnWhatAKillLeftOver) {
  NormalTowerBase& arrow = Place({0, 0}, VizaType::Arrow);
  const auto shoot = [&](float distanceBehind) {
    const auto monsters = Spawn(200, {4, 4 - distanceBehind});
    while (arrow.ownTick % 250 != 249) Frames();
    Frames(60);
    const Numbers losses = Losses(monsters);
    for (Monster* monster : monsters) monster->Remove();
    Frames(2);
    return losses;
  };
  EXPECT_EQ(shoot(1), (Numbers{200, 100}));
  EXPECT_EQ(shoot(3.5f), (Numbers{200, 0}));
}

}  // namespace
}  // namespace Viza
