#include "fixtures/battle_test.h"

namespace Viza {
namespace {

/// Lets the king and seven dice of a kind shoot at a stream of monsters on one side. Returns the hit points
/// and the distance of all monsters after each step.
std::vector<std::pair<std::int64_t, float>> RecordMonstersOnSide(Owner owner, VizaType kind) {
  World world({.virtualUtc = 1'700'000'000});
  const World::Scope scope(world);
  const Battle& battle = *StartBattle(std::make_unique<FixedPhaseStateMachine>(GameState::Boss)).battle;
  Player& side = *battle.sides[static_cast<std::size_t>(owner)];
  for (int pips = 1; pips <= 7; ++pips)
    side.VizaField.PlaceNormalTower({pips % 3, pips % 5}, kind, pips, VizaCreationType::Default);
  std::vector<std::pair<std::int64_t, float>> monsters;
  for (int step = 0; step < 50 * 14; ++step) {  // long enough for fast monsters to reach the end of the path
    if (step % 20 == 0) side.MonsterManager.Spawn(static_cast<MonsterType>(step / 20 % 3), owner, 100'000, 1);
    world.RunFrame(0.02f);
    for (const Monster* one : side.MonsterManager.Monsters()) monsters.emplace_back(one->HP, one->distance);
  }
  return monsters;
}

TEST(SidesTest, DamageAndTimingAreTheSameOnBothSides) {
  std::string differingKinds;
  for (const auto& [kind, name] : kValues<VizaType>)
    if (TowerFactory::Contains(kind) &&
        RecordMonstersOnSide(Owner::Player, kind) != RecordMonstersOnSide(Owner::Opponent, kind))
      differingKinds += std::string(name) + " ";
  EXPECT_EQ(differingKinds, "") << "these kinds hit differently on the opponent's side";
}

class CoopSidesTest : public BattleTest {
 protected:
  CoopSidesTest()
      : BattleTest(GameMode::Coop, GameState::Boss,
                   {VizaType::Laser, VizaType::Virus, VizaType::Std1, VizaType::Std4, VizaType::Std5}) {}
  static constexpr std::int64_t kHitPoints = 1'000'000;
};

TEST_F(CoopSidesTest, LasersOfBothPartnersHitTheTargetAndTheMonsterBehindIt) {
  for (Player* side : battle->sides) {
    side->VizaField.PlaceNormalTower({0, 2}, VizaType::Laser, 5, VizaCreationType::Default);
    for (const float distance : {1.3f, 2.6f, 4.0f}) {
      Monster &first = SpawnMonster(kHitPoints, 0), &behind = SpawnMonster(kHitPoints, 0);
      for (int step = 0; step < 50 * 5; ++step) {
        first.SetDistance(distance);
        behind.SetDistance(distance - 0.4f);
        RunFrames();
      }
      for (Monster* monster : {&first, &behind}) {
        EXPECT_LT(monster->HP, kHitPoints) << NameOf(side->owner) << ' ' << distance;
        monster->Remove();
      }
    }
    side->VizaField.RemoveNormalTower({0, 2}, VizaCreationType::Default);
  }
}

TEST_F(CoopSidesTest, MinesOfBothPartnersHurtMonstersThatHaveJustAppeared) {
  int id = 0;
  for (Player* side : battle->sides) {
    side->InstallationManager.RequestSetupInstallation(
        ++id, 0,
        {static_cast<int>(InstallationType::Landmine), id, side->UserId(), battle->GSM->GameTimestamp(), 0.0f,
         std::uint8_t{0}, std::uint8_t{2}, 0.0f, 0.1f, 0.0f, std::int64_t{300}});
    RunFrames(50);
    Monster& monster = SpawnMonster(kHitPoints, 0);
    RunFrames(50);
    EXPECT_EQ(monster.HP, kHitPoints - 300) << NameOf(side->owner);
    monster.Remove();
  }
}

TEST_F(CoopSidesTest, DamageByAVirusCloudCountsForThePartnerWhoCausedIt) {
  for (Player* side : battle->sides) {
    Monster &infected = SpawnMonster(kHitPoints, 2), &behind = SpawnMonster(kHitPoints, 1.9f);
    infected.ApplyDebuff(*side, DebuffTrait::Virus, {.dotCount = 2, .powerUp = 1}, 255);
    infected.Kill(side);
    RunFrames(50 * 3);
    side->propertyQueue.Flush();
    EXPECT_LT(behind.HP, kHitPoints);
    EXPECT_EQ(side->HandDamageDealt.At(side->GetHandSlot(VizaType::Virus)), kHitPoints - behind.HP);
    behind.Remove();
  }
}

}  // namespace
}  // namespace Viza
