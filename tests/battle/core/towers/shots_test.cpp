#include "battle/core/towers/kinds/support_tower.h"
#include "fixtures/battle_test.h"
#include "rules/for_debug.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class ShotsTest : public BattleTest {
 protected:
  ShotsTest() { battle->cueQueue = &cues; }
  ~ShotsTest() override { battle->cueQueue = nullptr; }

  using Shot = std::pair<int, std::int64_t>;  // the die's tick, and the index of the pip that fired
  std::vector<Shot> RecordShots(const NormalTowerBase& viza, int steps) {
    std::vector<Shot> shots;
    for (int i = 0; i < steps; ++i) {
      cues.clear();
      RunFrames();
      for (const Cue& cue : cues)
        if (cue.name == std::string_view("dotFire") && cue.shownOn == &viza)
          shots.emplace_back(viza.ownTick - 1, cue.number);
    }
    return shots;
  }
  std::vector<Cue> cues;
};

TEST_F(ShotsTest, PipsFireInTurnAtRegularIntervals) {
  SpawnMonster(1'000'000'000, 1);
  const NormalTowerBase& viza = PlaceTower({0, 0}, VizaType::Fire, 3);  // one shot every 16.67 ticks
  EXPECT_EQ(RecordShots(viza, 101),
            (std::vector<Shot>{{17, 1}, {34, 2}, {50, 0}, {67, 1}, {84, 2}, {100, 0}}));
}

TEST_F(ShotsTest, FireRateIsLimitedPerPip) {
  SpawnMonster(1'000'000'000, 1);
  own.TowerCooltimeDecreaseRate = 1000;
  const NormalTowerBase& viza = PlaceTower({0, 0}, VizaType::Fire, 7);
  const std::vector<Shot> shots = RecordShots(viza, 51);
  EXPECT_EQ(shots.size(), 142u) << "there should be at most seven shots every 0.05 s";
  EXPECT_TRUE(std::ranges::all_of(shots, [](Shot shot) { return shot.second == 6; }))
      << "at this rate, all shots should come from the last pip";
}

TEST_F(ShotsTest, CooldownBonusesTakeEffectAtOnce) {
  SpawnMonster(1'000'000'000, 1);
  const NormalTowerBase& viza = PlaceTower({0, 0}, VizaType::Fire);
  EXPECT_EQ(RecordShots(viza, 51), (std::vector<Shot>{{50, 0}}));
  own.TowerCooltimeDecreaseRate = 0.25f;
  own.RowCooltimeDecreaseRate[0] = 0.25f;
  own.ColumnCooltimeDecreaseRate[0] = 0.25f;
  own.HandCooltimeDecreaseRate[own.GetHandSlot(VizaType::Fire)] = 0.25f;
  EXPECT_EQ(RecordShots(viza, 50), (std::vector<Shot>{{75, 0}, {100, 0}}));
}

TEST_F(ShotsTest, DieKeepsItsRhythmAfterAnInterruption) {
  SpawnMonster(1'000'000'000, 1);
  NormalTowerBase& viza = PlaceTower({0, 0}, VizaType::Fire);
  own.VizaField.AddVizaBuff(viza, VizaBuffType::Silenced, battle->GSM->GameTimestamp() - 9000);
  EXPECT_EQ(RecordShots(viza, 101), (std::vector<Shot>{{100, 0}}))
      << "the tower should stay silenced for another second";
  viza.slotBuff->AddBuffInThisFrame(SlotBuffType::Prison, 1);
  RunFrames(1);
  EXPECT_FALSE(viza.IsCreatedAndReady());
  for (int i = 0; i < 60; ++i) {
    viza.slotBuff->AddBuffInThisFrame(SlotBuffType::Prison, 1);
    EXPECT_EQ(RecordShots(viza, 1), std::vector<Shot>());
  }
  EXPECT_EQ(RecordShots(viza, 51), (std::vector<Shot>{{200, 0}}));
}

TEST_F(ShotsTest, DieAgeFollowsItsCreationTimestamp) {
  SpawnMonster(1'000'000'000, 1);
  RunFrames(200);
  own.VizaField.PlaceNormalTower({0, 0}, VizaType::Fire, 1, VizaCreationType::Default,
                                 battle->GSM->GameTimestamp() - 1700);
  const NormalTowerBase& viza = *TowerAt({0, 0});
  EXPECT_EQ(viza.ownTick, 85);
  EXPECT_EQ(RecordShots(viza, 30), (std::vector<Shot>{{100, 0}}));
}

TEST_F(ShotsTest, DieAgeCatchesUpAfterTheClientSlept) {
  const NormalTowerBase& viza = PlaceTower({0, 0}, VizaType::Fire);
  RunFrames();
  battle->GSM->pausedTimestamp -= 30'000;  // as if the client had slept for half a minute
  RunFrames();
  EXPECT_NEAR(viza.ownTick, 1502, 1);
  EXPECT_EQ(RecordShots(viza, 1), std::vector<Shot>()) << "there is no monster to shoot at";
}

TEST_F(ShotsTest, ASummonedDieIsReadyAfterThreeQuartersOfASecond) {
  SpawnMonster(1'000'000'000, 1);
  NormalTowerBase& speed = PlaceTower({0, 0}, VizaType::Digital);
  own.VizaField.PlaceNormalTower({0, 1}, VizaType::Digital, 1, VizaCreationType::Summoner);
  RunFrames(36);
  EXPECT_EQ(speed.State(), 1) << "the other tower is still asleep, so this one should count as alone";
  RunFrames(3);
  EXPECT_EQ(speed.State(), 0) << "both towers are awake now";
}

TEST_F(ShotsTest, APhaseForAnEarlierDieIsIgnored) {
  NormalTowerBase& viza = PlaceTower({0, 0}, VizaType::Fire);
  viza.SetPhase(1, 5000, viza.creationServerTimestamp - 1);
  EXPECT_EQ(viza.phase, 0);
  viza.SetPhase(1, 5000, viza.creationServerTimestamp);
  EXPECT_EQ(viza.phase, 1);
}

// ---- Bullets

struct FakeBulletOwner : IBulletOwner {
  void Done() override { ++done; }
  void Attack(Monster&, int) override { ++hits; }
  int done = 0, hits = 0;
};

TEST_F(ShotsTest, ABulletArrivesByItsSpeedAndFollowsItsTarget) {
  Monster& monster = SpawnMonster(1'000'000, 1);
  monster.SetBlocked(true);
  RunFrames();
  FakeBulletOwner bulletOwner;
  // The muzzle only affects where the shot is drawn.
  const Vec2 source = monster.Position() + Vec2{2, 0}, muzzle{0, 1};
  own.BulletManager.Fire({.tower = &bulletOwner,
                          .source = source,
                          .muzzleOffset = muzzle,
                          .targetMonster = &monster,
                          .speed = 10.1f});
  RunFrames();
  EXPECT_EQ(own.BulletManager.CurrentBulletLogics()[0].Position(), source + muzzle);
  RunFrames(9);
  EXPECT_EQ(bulletOwner.hits, 0) << "the bullet should stay at its source for the first step";
  RunFrames();
  EXPECT_EQ(bulletOwner.hits, 1);
  EXPECT_EQ(bulletOwner.done, 1);

  own.BulletManager.Fire({.tower = &bulletOwner,
                          .source = monster.Position() + Vec2{2, 0},
                          .targetMonster = &monster,
                          .speed = 10.1f});
  monster.SetDistance(1.5f);  // moves the target farther away from the bullet
  RunFrames(11);
  EXPECT_EQ(bulletOwner.hits, 1);
}

TEST_F(ShotsTest, ABulletIsCancelledWhenItsTargetIsGone) {
  Monster& monster = SpawnMonster(1'000'000, 1);
  FakeBulletOwner bulletOwner;
  own.BulletManager.Fire(
      {.tower = &bulletOwner, .source = monster.Position() + Vec2{2, 0}, .targetMonster = &monster});
  monster.Remove();
  RunFrames(3);
  SpawnMonster(1'000'000, 1);  // another monster, which the bullet must not hit
  RunFrames(20);
  EXPECT_EQ(bulletOwner.done, 1);
  EXPECT_EQ(bulletOwner.hits, 0);
}

// ---- Kings and support towers

TEST_F(ShotsTest, AKingShootsOnlyNearTheEndOfThePath) {
  KingTowerBase& king = *own.VizaField.KingTower();
  king.classLevel = 3;
  EXPECT_EQ(king.GetDamage(2), 41);
  const float end = own.MonsterManager.TotalDistance();
  Monster& monster = SpawnMonster(1'000'000, 0);
  const auto tryHitWithKing = [&] {
    for (int frame = 0; frame < 60; ++frame) {
      monster.SetDistance(end - 1.6f);
      RunFrames();
    }
    return monster.HP < monster.fullHP;
  };
  EXPECT_FALSE(tryHitWithKing());
  own.KingTowerAttackRangeIncrease = 0.1f;
  EXPECT_TRUE(tryHitWithKing());
  ForDebug::towerTestStartFromReady = true;
  RunFrames(20);
  const std::int64_t left = monster.HP;
  RunFrames(60);
  EXPECT_EQ(monster.HP, left) << "the king must not shoot while towers are being tested";
}

TEST_F(ShotsTest, SupportTowerShootsAtMonstersInRange) {
  STowerBasic tower;
  VizaField::Slot slot{.position = {0, 0}};
  tower.Init(own, slot, battle->GSM->GameTimestamp(), 1, VizaCreationType::Default);
  tower.SetClassLevel(3);
  EXPECT_FLOAT_EQ(tower.GetSpeedUpRate(2), 0.24f);
  EXPECT_FLOAT_EQ(tower.GetRealCoolTime(2), 1 / 1.24f);
  tower.SetSupportSlot(0);
  Monster& monster = SpawnMonster(1'000'000'000, 1);
  for (const auto& [distance, isShot] :
       {std::pair{1.61f, false}, {1.63f, true}, {3.11f, true}, {3.13f, false}}) {
    monster.SetDistance(distance);
    own.MonsterManager.MakeOrderedMonsters();
    const std::size_t before = own.BulletManager.CurrentBulletLogics().size();
    for (int tick = 0; tick < 60; ++tick) {
      battle->GSM->pausedTimestamp -= 20;  // moves the battle's clock on by 20 ms, without running a frame
      tower.OnFixedStep();
    }
    EXPECT_EQ(own.BulletManager.CurrentBulletLogics().size() > before, isShot) << distance;
  }
}

TEST_F(ShotsTest, SkillCooldownStartsAfterItsEffect) {
  KingTowerBase& king = *own.VizaField.KingTower();
  king.OwnSkills.push_back(SkillImpl::CreateSkill({.SkillCategory = SkillCategory::Active,
                                                   .BaseValue = 10,
                                                   .ClassLevelPerValue = 2,
                                                   .BaseCoolTime = 33,
                                                   .ClassLevelPerCoolTime = 1.5f,
                                                   .BaseDuration = 10},
                                                  3));
  SkillImpl& skill = *king.OwnSkills.back();
  EXPECT_EQ(skill.SkillValue, 14);
  EXPECT_EQ(skill.SkillCoolTime, 30);
  EXPECT_EQ(skill.GetRealSkillCoolTime(0.25f), 24);
  EXPECT_FALSE(king.TryCastFirstSkill(1'000'000)) << "the battle hasn't begun yet";

  const int start = battle->GSM->GameTimestamp();
  king.InitSkillTimeStamp(start - 40'000);
  EXPECT_TRUE(king.CanUseFirstSkill(start));
  EXPECT_FALSE(king.CanUseFirstSkill(start - 1));
  EXPECT_TRUE(king.TryCastFirstSkill(start));
  EXPECT_FALSE(king.TryCastFirstSkill(start + 50'000)) << "the skill is still active";
  RunFrames(502);
  EXPECT_FALSE(skill.IsEffecting);
  EXPECT_FALSE(king.CanUseFirstSkill(start + 39'999));
  EXPECT_FALSE(king.TryCastFirstSkill(start + 34'999));
  EXPECT_TRUE(king.TryCastFirstSkill(start + 35'000))
      << "the clocks of two clients may differ by five seconds";
}

TEST_F(ShotsTest, FrozenKingSendsAFrostWaveAlongThePath) {
  KingTowerBase& king = *own.VizaField.KingTower();
  EXPECT_EQ(own.VizaField.GetTowerFromSlot(king.fieldPosition), &king);
  king.OwnSkills = SkillImpl::CreateKingTowerSkills(KingTowerType::Frozen, 3);
  ASSERT_TRUE(king.GetFirstActiveSkill());
  king.InitSkillTimeStamp(-100'000);
  Monster& monster = SpawnMonster(1'000'000, own.MonsterManager.TotalDistance() - 2);
  EXPECT_TRUE(king.TryCastFirstSkill(battle->GSM->GameTimestamp()));
  RunFrames(150);
  EXPECT_TRUE(monster.FindDebuff(DebuffTrait::FrostNova));
}

}  // namespace
}  // namespace Viza
