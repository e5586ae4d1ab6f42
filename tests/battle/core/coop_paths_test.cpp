#include "battle/core/monsters/mono_installation.h"
#include "fixtures/battle_test.h"

namespace Viza {
namespace {

/// A co-op battle. Monsters come alternately along the player's and the partner's path. From the distance
/// `sharedPathStart`, both sides share one path.
class CoopPathsTest : public BattleTest {
 protected:
  CoopPathsTest()
      : BattleTest(GameMode::Coop, GameState::Boss,
                   {VizaType::Laser, VizaType::Virus, VizaType::Electric, VizaType::Std1, VizaType::Std5}) {}
  Monster& SpawnOnPathOf(const Player& pathOwner, float distance) {
    for (;;) {
      Monster& monster = SpawnMonster(kMonsterHP, distance);
      if (&monster.PathOwner() == &pathOwner) return monster;
      monster.Remove();
    }
  }
  static constexpr std::int64_t kMonsterHP = 1'000'000;
  const float sharedPathStart = own.MonsterManager.SharedPathStart();
};

TEST_F(CoopPathsTest, LaserHitsItsTargetAndMonstersBehindIt) {
  PlaceTower({0, 2}, VizaType::Laser, 5);
  for (const Player* pathOwner : {&own, &other}) {
    Monster &first = SpawnOnPathOf(*pathOwner, 0), &behind = SpawnOnPathOf(*pathOwner, 0);
    for (int i = 0; i < 50 * 5; ++i) {
      first.SetDistance(sharedPathStart * 0.6f);
      behind.SetDistance(sharedPathStart * 0.4f);
      RunFrames();
    }
    for (Monster* monster : {&first, &behind}) {
      EXPECT_LT(monster->HP, kMonsterHP) << "is the player's own path: " << (pathOwner == &own);
      monster->Remove();
    }
  }
}

TEST_F(CoopPathsTest, VirusCloudStaysOnThePathOfItsMonster) {
  const float middle = sharedPathStart / 2;
  Monster &infected = SpawnOnPathOf(other, middle), &follower = SpawnOnPathOf(other, middle - 0.2f),
          &across = SpawnOnPathOf(own, middle - 0.2f);
  RunFrames();
  infected.ApplyDebuff(own, DebuffTrait::Virus, {.dotCount = 3, .classLevel = 3, .powerUp = 1}, 255);
  infected.Kill(&own);
  RunFrames(50 * 2);
  EXPECT_LT(follower.HP, kMonsterHP);
  EXPECT_EQ(across.HP, kMonsterHP);
  EXPECT_EQ(own.HandDamageDealt.At(own.GetHandSlot(VizaType::Virus)), kMonsterHP - follower.HP);
}

TEST_F(CoopPathsTest, LightningStrikesOnlyOnePath) {
  Monster &target = SpawnOnPathOf(other, 0), &across = SpawnOnPathOf(own, 0),
          &behind = SpawnOnPathOf(other, 0);
  PlaceTower({0, 2}, VizaType::Electric);
  for (int i = 0; i < 50 * 5; ++i) {
    target.SetDistance(0.3f);
    across.SetDistance(0.2f);
    behind.SetDistance(0.1f);
    RunFrames();
  }
  EXPECT_LT(target.HP, kMonsterHP);
  EXPECT_LT(behind.HP, kMonsterHP);
  EXPECT_EQ(across.HP, kMonsterHP);
}

TEST_F(CoopPathsTest, AFrostWaveAffectsBothPaths) {
  const Monster* monsters[]{&SpawnOnPathOf(own, 0.5f), &SpawnOnPathOf(other, 0.5f),
                            &SpawnOnPathOf(other, sharedPathStart + 1)};
  battle->Instantiate("Installation/Freeze",
                      {own.UserId(), battle->GSM->GameTimestamp(), 0.0f, std::uint8_t{3}});
  const IInstallation& wave = *own.InstallationManager.movingInstallations.front();
  while (wave.distance > 0.5f) RunFrames();
  EXPECT_LT((wave.position - monsters[0]->Position()).Length(), 1);
  EXPECT_LT((wave.positionOnPartnersPath - monsters[1]->Position()).Length(), 1)
      << "the wave should be drawn on both paths";
  RunFrames(50 * 2);
  for (const Monster* monster : monsters) {
    const Debuff* frost = monster->FindDebuff(DebuffTrait::FrostNova);
    EXPECT_EQ(frost ? frost->stack : 0, 1);
  }
}

TEST_F(CoopPathsTest, BlockAfterTheJunctionStopsBothPaths) {
  const float rate = (sharedPathStart + 0.05f) / (own.MonsterManager.TotalDistance() - 0.44f);
  const int now = battle->GSM->GameTimestamp();
  own.InstallationManager.RequestSetupInstallation(
      1, rate,
      {static_cast<int>(InstallationType::Block), 1, own.UserId(), now, rate, std::uint8_t{0},
       std::uint8_t{2}, now + 60'000});
  RunFrames(50);
  const float front = own.InstallationManager.Installations()[0]->distance;
  for (const Player* pathOwner : {&own, &other}) {
    const Monster& held = SpawnOnPathOf(*pathOwner, sharedPathStart - 0.3f);
    RunFrames(50);
    for (int i = 0; i < 50; ++i) {
      RunFrames();
      ASSERT_FLOAT_EQ(held.distance, front - held.Radius())
          << "is the player's own path: " << (pathOwner == &own);
    }
  }
}

}  // namespace
}  // namespace Viza
