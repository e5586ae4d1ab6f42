#include "fixtures/battle_test.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

using enum VizaType;

/// Tests the damage of dice. Unless a test changes it, their class level is 1, and critical hits do no extra
/// damage.
class TowerDamageTest : public BattleTest {
 protected:
  static constexpr Hand kHand{Fire, Digital, Boxer, Boomerang, Railgun};
  TowerDamageTest() : BattleTest(GameMode::Battle, GameState::Boss, kHand) {
    for (const VizaType type : kHand) SetLevel(type, 1);
    own.CriticalDamage = 100;
  }
  /// Creates monsters at these distances on the path.
  std::vector<Monster*> Spawn(std::int64_t hp, const std::vector<float>& distances) {
    std::vector<Monster*> monsters;
    for (const float distance : distances) monsters.push_back(&BattleTest::SpawnMonster(hp, distance));
    RunFrames();
    return monsters;
  }
  static std::vector<std::int64_t> GetLostHP(const std::vector<Monster*>& monsters) {
    std::vector<std::int64_t> losses;
    for (const Monster* monster : monsters) losses.push_back(monster->fullHP - monster->HP);
    return losses;
  }
  /// Like `GetLostHP`, but also removes the monsters.
  std::vector<std::int64_t> RemoveAndGetLostHP(const std::vector<Monster*>& monsters) {
    const auto losses = GetLostHP(monsters);
    for (Monster* monster : monsters) monster->Remove();
    RunFrames(2);
    return losses;
  }
  using Numbers = std::vector<std::int64_t>;
};

TEST_F(TowerDamageTest, SplashDamageHurtsNearbyMonsters) {
  struct Case {
    VizaType type;
    Numbers losses;
  };
  const Case cases[]{{VizaType::Fire, {40 + 30, 30, 0}},
                     {VizaType::Digital, {30 + 30, 30, 0}},
                     {VizaType::Inferno, {35 + 17, 17, 0}},
                     {VizaType::Thermo, {500 + 100, 100, 0}}};
  for (const auto& [type, losses] : cases) {
    const auto monsters = Spawn(10'000, {2, 1.3f, 1.1f});
    PlaceTower({0, 0}, type).Attack(*monsters[0], 1);
    EXPECT_EQ(GetLostHP(monsters), losses) << NameOf(type);
    for (Monster* monster : monsters) monster->Remove();
  }
}

TEST_F(TowerDamageTest, AgeMakesInfernoHotterAndThermoCooler) {
  const NormalTowerBase &inferno = PlaceTower({0, 0}, VizaType::Inferno),
                        &thermo = PlaceTower({0, 1}, VizaType::Thermo);
  RunFrames(45 * 50);
  EXPECT_EQ(inferno.GetDamage(1), 35 + 160 * 45 / 120);
  EXPECT_EQ(thermo.GetDamage(1), 275);
  RunFrames(80 * 50);
  EXPECT_EQ(inferno.GetDamage(1), 35 + 160);
  EXPECT_EQ(thermo.GetDamage(1), 50);
  const auto monsters = Spawn(1'000, {2, 1.7f});
  TowerAt({0, 1})->Attack(*monsters[0], 1);
  EXPECT_EQ(GetLostHP(monsters), (Numbers{60, 10}))
      << "every monster in range should also take a fifth of the damage";
}

TEST_F(TowerDamageTest, ArrowPassesExcessDamageToTheNextMonster) {
  NormalTowerBase& arrow = PlaceTower({0, 0}, VizaType::Arrow);
  const auto shoot = [&](float distanceBehind) {
    const auto monsters = Spawn(200, {4, 4 - distanceBehind});
    while (arrow.ownTick % 250 != 249) RunFrames();
    RunFrames(60);
    const Numbers losses = GetLostHP(monsters);
    for (Monster* monster : monsters) monster->Remove();
    RunFrames(2);
    return losses;
  };
  EXPECT_EQ(shoot(2.3f), (Numbers{200, 100}));
  EXPECT_EQ(shoot(2.7f), (Numbers{200, 0}));
}

TEST_F(TowerDamageTest, LightningStrikesMonstersAlongThePath) {
  const auto strike = [&](VizaType type, int pips) {
    const auto monsters = Spawn(100'000, {5, 3.5f, 2, 0.5f});
    NormalTowerBase& viza = PlaceTower({0, 0}, type, pips);
    while (monsters[0]->HP == monsters[0]->fullHP) RunFrames();
    own.VizaField.RemoveNormalTower(viza.fieldPosition, VizaCreationType::Default);
    return RemoveAndGetLostHP(monsters);
  };
  EXPECT_EQ(strike(Electric, 1), (Numbers{90 + 90, 63, 28, 0}));
  EXPECT_EQ(strike(Tesla, 3), (Numbers{99 + 150, 150, 150, 0}));
  EXPECT_EQ(strike(Tesla, 1), (Numbers{99 + 150, 0, 0, 0}));
}

TEST_F(TowerDamageTest, ABoomerangBouncesAndLosesHalfEachTime) {
  const auto monsters = Spawn(100'000, {5, 4.5f, 4, 2.8f});
  own.AddCriticalRate = -1;
  PlaceTower({0, 0}, Boomerang);
  RunFrames(5 * 50);
  EXPECT_EQ(RemoveAndGetLostHP(monsters), (Numbers{600 + 150, 0, 300 + 75, 0}))
      << "it should bounce back and forth between monsters within two units";
  const auto alone = Spawn(100'000, {5});
  own.AddCriticalRate = 1;
  PlaceTower({0, 0}, Boomerang);
  RunFrames(4 * 50);
  EXPECT_EQ(RemoveAndGetLostHP(alone), (Numbers{6 * 600}));
  own.AddCriticalRate = -1;
  SetLevel(Boomerang, 11);
  const auto apart = Spawn(100'000, {5, 4.5f});
  PlaceTower({0, 0}, Boomerang);
  RunFrames(5 * 50);
  EXPECT_EQ(RemoveAndGetLostHP(apart), (Numbers{2'100 + 635, 1'155 + 349}))
      << "a higher class level should reduce the loss per bounce";
}

TEST_F(TowerDamageTest, ARailgunHitsHarderTheFasterItsTargetIs) {
  own.AddCriticalRate = -1;
  SetLevel(Railgun, 2);
  own.MonsterManager.Spawn(MonsterType::Speed, Owner::Player, 100'000, 1);
  Monster& fast = *own.MonsterManager.Monsters().back();
  fast.SetDistance(1);
  PlaceTower({0, 0}, Railgun);
  RunFrames(4 * 50);
  EXPECT_EQ(RemoveAndGetLostHP({&fast}), (Numbers{550 * 9 / 4}));
  const auto monsters = Spawn(300, {5, 3});
  PlaceTower({0, 0}, Railgun);
  RunFrames(4 * 50);
  EXPECT_EQ(RemoveAndGetLostHP(monsters), (Numbers{300, 250}));
  const auto apart = Spawn(300, {5, 0.8f});
  PlaceTower({0, 0}, Railgun);
  RunFrames(4 * 50);
  EXPECT_EQ(RemoveAndGetLostHP(apart), (Numbers{300, 0}));
}

TEST_F(TowerDamageTest, SniperAndWebTriggerWithTheirProbability) {
  for (const auto& [type, trait, chance] :
       {std::tuple{Sniper, DebuffTrait::Sniper, 0.049}, {Web, DebuffTrait::Web, 0.08}}) {
    NormalTowerBase& viza = PlaceTower({0, 0}, type);
    viza.classLevel = 3;
    for (const bool isLucky : {true, false}) {
      Monster& target = *Spawn(1'000'000, {3})[0];
      const double from = isLucky ? chance - 0.001 : chance;
      SetNextRandomBetween(from, from + 0.001);
      viza.Attack(target, 2);
      EXPECT_EQ(target.FindDebuff(trait) != nullptr, isLucky) << NameOf(type);
      target.Remove();
    }
  }
}

TEST_F(TowerDamageTest, ABoxerHitsTheSameMonsterHarderEachTime) {
  const auto monsters = Spawn(100'000, {3, 2});
  NormalTowerBase& boxer = PlaceTower({0, 0}, Boxer);
  Numbers hits;
  for (int i = 0; i < 3; ++i) {
    const std::int64_t before = monsters[0]->HP;
    while (monsters[0]->HP == before) RunFrames();
    hits.push_back(before - monsters[0]->HP);
  }
  EXPECT_EQ(hits, (Numbers{75, 75 + 30, 75 + 60}));
  monsters[0]->Remove();
  while (monsters[1]->HP == 100'000) RunFrames();
  EXPECT_EQ(100'000 - monsters[1]->HP, 75);
  EXPECT_EQ(boxer.GetDamage(1), 75 + 30);
  for (int i = 0; i < 60; ++i) boxer.Attack(*monsters[1], 1);
  EXPECT_EQ(boxer.GetDamage(1), 75 + 20 * 75) << "the damage must not rise above its limit";
}

TEST_F(TowerDamageTest, SteelTargetsTheStrongestAndHurtsBossesMore) {
  const auto strong = Spawn(2'000, {1}), weak = Spawn(1'000, {5});
  NormalTowerBase& steel = PlaceTower({0, 0}, Steel);
  RunFrames(75);
  EXPECT_EQ(GetLostHP({weak[0], strong[0]}), (Numbers{0, 80}));
  own.MonsterManager.SpawnBoss(BossType::Healer, 100'000, 1);
  RunFrames();
  Monster& boss = *own.MonsterManager.Monsters().back();
  steel.Attack(boss, 1);
  steel.classLevel = 3;
  steel.Attack(boss, 2);
  EXPECT_EQ(boss.fullHP - boss.HP, 102 + 246);
}

TEST_F(TowerDamageTest, RandomDealsFromOneToTheCriticalDamage) {
  own.CriticalDamage = 150;
  NormalTowerBase& random = PlaceTower({0, 0}, VizaType::Random);
  Monster& target = *Spawn(1'000'000, {3})[0];
  std::set<std::int64_t> hits;
  for (int i = 0; i < 500; ++i) {
    const std::int64_t before = target.HP;
    random.Attack(target, 1);
    hits.insert(before - target.HP);
  }
  EXPECT_EQ(hits.size(), 13u);
  EXPECT_EQ(*hits.rbegin(), 13);
}

TEST_F(TowerDamageTest, ALaserShinesOnceACycleAndStrikesEachMonsterOnce) {
  NormalTowerBase& laser = PlaceTower({0, 2}, Laser, 5);  // fires for one second in every three
  int beamFrames = 0;
  Monster& target = *Spawn(100'000, {3})[0];
  for (int i = 0; i < 2 * 150 - 5; ++i) {
    RunFrames();
    beamFrames += laser.Look().beam != nullptr;
  }
  EXPECT_GT(beamFrames, 45);
  EXPECT_LE(beamFrames, 52);
  EXPECT_EQ(target.fullHP - target.HP, 400 * laser.phase);
}

TEST_F(TowerDamageTest, TyphoonAndSolarWindPhasesFollowTheClock) {
  NormalTowerBase &typhoon = PlaceTower({0, 0}, Typhoon), &solarWind = PlaceTower({0, 1}, SolarWind);
  std::vector<int> typhoonPhases, solarPhases;
  for (const int seconds : {5, 3, 2, 2}) {  // checked after 5, 8, 10 and 12 seconds
    RunFrames(seconds * 50);
    typhoonPhases.push_back(typhoon.phase);
    solarPhases.push_back(solarWind.phase);
  }
  EXPECT_EQ(typhoonPhases, (std::vector{0, 1, 0, 0}));
  EXPECT_EQ(solarPhases, (std::vector{0, 1, 2, 0}));
  EXPECT_FLOAT_EQ(typhoon.GetRealCoolTime(1), 0.6f);
}

TEST_F(TowerDamageTest, StrongSolarWindAlwaysCritsAndIgnoresBuffs) {
  NormalTowerBase& solarWind = PlaceTower({0, 0}, SolarWind);
  Monster& target = *Spawn(1'000'000, {1})[0];
  own.CriticalDamage = 200;
  own.SetDamageIncreaseRateByRow(1, 0.5f);
  own.VizaField.SetVizaPhase(solarWind, 2);
  EXPECT_FLOAT_EQ(solarWind.GetRealCoolTime(1), 0.1f);
  for (int hit = 0; hit < 20; ++hit) solarWind.Attack(target, 1);
  EXPECT_EQ(target.fullHP - target.HP, 20 * 2 * 30);
}

TEST_F(TowerDamageTest, ASatelliteStrikesEachTimeItEntersAMonster) {
  PlaceTower({0, 0}, Reactor, 7);
  EXPECT_EQ(TowerAt({0, 0})->Look().satellites.size(), 7u);
  Monster& target = *Spawn(1'000'000, {1})[0];
  RunFrames(8 * 50);
  EXPECT_GT(target.fullHP - target.HP, 40'000)
      << "each strike should take 4 % of the hit points, far more than the bullets do";
  EXPECT_LT(target.fullHP - target.HP, 400'000)
      << "a satellite must not strike in each step while it is inside the monster";
}

TEST_F(TowerDamageTest, HelpersBuffNeighboursByTheirPips) {
  PlaceTower({1, 1}, Power, 4);
  PlaceTower({1, 3}, Speed, 4);
  RunFrames(2);
  const auto buff = [&](FieldPosition at, SlotBuffType type) {
    return own.VizaField.FindSlot(at)->buff.GetBuff(type);
  };
  EXPECT_FLOAT_EQ(buff({0, 1}, SlotBuffType::CriticalRateUp), 0.04f);
  EXPECT_FLOAT_EQ(buff({1, 2}, SlotBuffType::SpeedUp), 0.04f);
  EXPECT_FLOAT_EQ(buff({0, 0}, SlotBuffType::CriticalRateUp), 0);
  EXPECT_EQ(TowerAt({1, 1})->Look().shownNumber, 4);
}

TEST_F(TowerDamageTest, HelpersShowTheirBuffPercentage) {
  TitleData::instance().Deserialize({{"constants", R"({"general": {"mmsir": 0.25}})"}});
  for (int pips = 1; pips <= 7; ++pips) {
    PlaceTower({0, 0}, Power, pips);
    PlaceTower({0, 2}, Speed, pips);
    PlaceTower({0, 4}, Flood, pips);
    RunFrames(2);
    EXPECT_EQ(TowerAt({0, 0})->Look().shownNumber, pips);
    EXPECT_EQ(TowerAt({0, 2})->Look().shownNumber, pips);
    EXPECT_EQ(TowerAt({0, 4})->Look().shownNumber, std::min(25, 4 * pips))
        << "the number must not exceed the limit of 25 %";
  }
}

TEST_F(TowerDamageTest, ASilencedDiePlacesNothingOnThePath) {
  NormalTowerBase* dice[]{&PlaceTower({0, 0}, Block), &PlaceTower({0, 1}, Landmine),
                          &PlaceTower({0, 2}, Trap)};
  RunFrames(50);
  for (NormalTowerBase* viza : dice)
    own.VizaField.AddVizaBuff(*viza, VizaBuffType::Silenced, battle->GSM->GameTimestamp());
  RunFrames(9 * 50 + 20);
  EXPECT_TRUE(own.InstallationManager.Installations().empty());
  RunFrames(10 * 50);
  EXPECT_FALSE(own.InstallationManager.Installations().empty());
}

TEST_F(TowerDamageTest, DebuffingKindsReachEveryMonster) {
  for (const auto& [type, trait] : {std::pair{Infect, DebuffTrait::Infect},
                                    {Virus, DebuffTrait::Virus},
                                    {Weakener, DebuffTrait::Weakener}}) {
    const auto monsters = Spawn(1'000'000, {4, 3, 2});
    PlaceTower({0, 0}, type, 3);
    RunFrames(6 * 50);
    for (const Monster* monster : monsters) EXPECT_TRUE(monster->FindDebuff(trait)) << NameOf(type);
    RemoveAndGetLostHP(monsters);
  }
}

TEST_F(TowerDamageTest, ABlizzardSlowsMonstersEveryEightSeconds) {
  PlaceTower({0, 0}, Blizzard, 2);
  RunFrames(7 * 50);
  const auto monsters = Spawn(1'000'000, {3, 0.5f});
  EXPECT_FALSE(monsters[1]->FindDebuff(DebuffTrait::Blizzard));
  RunFrames(60);
  for (const Monster* monster : monsters) {
    ASSERT_TRUE(monster->FindDebuff(DebuffTrait::Blizzard));
    EXPECT_EQ(monster->FindDebuff(DebuffTrait::Blizzard)->dotCount, 2);
  }
}

}  // namespace
}  // namespace Viza
