#include "battle/ui/canvas_fixture.h"
#include "battle/ui/effects/effect_text.h"
#include "battle/ui/field/battle_views.h"
#include "battle/ui/field/boss_hit_flash.h"
#include "core/components/world_number.h"
#include "engine/draw/sprite_renderer.h"

namespace Viza {
namespace {

class CrowdedPath : public CanvasTest {
 protected:
  /// Starts a battle with monsters at these distances on the player's path. Returns how many of them show
  /// their hit points.
  std::ptrdiff_t SpawnAndCountNumbers(std::vector<float> distances, std::vector<float> bossDistances = {}) {
    SceneObject& field = Instantiate("battle/Field");
    StartBattleWithCanvas();
    field.Get<BattleViews>()->SetBattle(*battle);
    MonsterManager& manager = battle->Player.MonsterManager;
    for (const float distance : distances) {
      manager.Spawn(MonsterType::Normal, Owner::Player, 1'000'000, 1);
      manager.Monsters().back()->SetDistance(distance);
    }
    for (const float distance : bossDistances) {
      manager.SpawnBoss(BossType::Hunter, 1'000'000, 1);
      manager.Monsters().back()->SetDistance(distance);
    }
    RunFrames(3);
    std::vector<WorldNumber*> texts;
    field.CollectHereAndBelow(texts);
    return std::ranges::count_if(texts, [](const WorldNumber* text) { return text->IsEnabled(); });
  }
};

TEST_F(CrowdedPath, SeparateMonstersShowTheirHitPoints) { EXPECT_EQ(SpawnAndCountNumbers({1, 2, 3}), 3); }
TEST_F(CrowdedPath, NumbersDoNotOverlap) { EXPECT_EQ(SpawnAndCountNumbers({1, 2.9f, 2.95f, 3}), 2); }
TEST_F(CrowdedPath, BossesOnOneSpotShowOneNumber) { EXPECT_EQ(SpawnAndCountNumbers({}, {2, 2, 2.4f}), 1); }
TEST_F(CrowdedPath, BossShowsItsNumberBehindOtherMonsters) {
  EXPECT_EQ(SpawnAndCountNumbers({2.1f}, {2}), 2);
}

TEST_F(CrowdedPath, HitBrieflyEnlargesTheNumber) {
  ASSERT_EQ(SpawnAndCountNumbers({1}), 1);
  Monster& monster = *battle->Player.MonsterManager.Monsters().back();
  monster.HP = monster.fullHP / 2;
  RunFrames(1);
  std::vector<WorldNumber*> texts;
  World::Current().GetStage().Root().CollectHereAndBelow(texts);
  const auto number = std::ranges::find_if(texts, [](const WorldNumber* text) { return text->IsEnabled(); });
  ASSERT_NE(number, texts.end());
  EXPECT_GT((*number)->Object().scale.y, 1.1f);
  RunFrames(100);
  EXPECT_NEAR((*number)->Object().scale.y, 1, 0.01f);
}

TEST_F(CrowdedPath, BossFlashesInAllColoursAfterEachHit) {
  SpawnAndCountNumbers({}, {2});
  Monster& boss = *battle->Player.MonsterManager.Monsters().back();
  const auto* flash = World::Current().GetStage().Root().GetHereOrBelow<BossHitFlash>(true);
  const auto flashes = [&](int framesBetweenHits) {
    std::string seen;
    for (int frame = 0; frame < 12; ++frame) {
      if (frame % framesBetweenHits == 0) boss.Damage(10, boss.Position(), false, VizaType::Fire, nullptr);
      RunFrames(1);
      const auto* shape = flash->Object().Get<SpriteRenderer>();
      const Colour colour = shape->colour;
      seen += !shape->IsActiveAndEnabled() ? '.' : colour.g > 0.5f ? 'w' : colour.r > 0.5f ? 'r' : 'b';
    }
    return seen;
  };
  EXPECT_EQ(flashes(1), "rbwwrbwwrbww");
  RunFrames(10);
  EXPECT_EQ(flashes(6), "rbww..rbww..");
}

/// A monster is hit twice and then removed. The second damage number appears when the first has faded.
TEST_F(CrowdedPath, LastDamageOfARemovedMonsterIsShown) {
  SceneObject& field = Instantiate("battle/Field");
  StartBattleWithCanvas();
  field.Get<BattleViews>()->SetBattle(*battle);
  MonsterManager& manager = battle->Player.MonsterManager;
  manager.Spawn(MonsterType::Normal, Owner::Player, 1'000, 1);
  Monster& monster = *manager.Monsters().back();
  for (int hit = 0; hit < 2; ++hit) {
    monster.Damage(10, monster.Position(), false, VizaType::Fire, nullptr);
    RunFrames(1);
  }
  monster.Remove();
  RunFrames(31);  // until the first number has faded
  EXPECT_TRUE(field.GetHereOrBelow<EffectText>());
  while (field.GetHereOrBelow<EffectText>()) RunFrames(1);
  manager.Spawn(MonsterType::Normal, Owner::Player, 1'000, 1);
  EXPECT_NE(manager.Monsters().back(), &monster) << "the damage would have moved to the new monster";
}

TEST_F(CrowdedPath, ClearedMonsterShowsItsRemainingHitPoints) {
  SceneObject& field = Instantiate("battle/Field");
  StartBattleWithCanvas();
  field.Get<BattleViews>()->SetBattle(*battle);
  MonsterManager& manager = battle->Player.MonsterManager;
  manager.Spawn(MonsterType::Big, Owner::Player, 1'000, 1);
  Monster& monster = *manager.Monsters().back();
  monster.HP = monster.fullHP / 4;
  battle->Show(
      {.kind = Cue::Effect, .name = "Effect/DeadMonsterNormal", .number = monster.HP, .shownOn = &monster});
  RunFrames(1);
  std::vector<SpriteRenderer*> parts;
  field.Find("Things/Pools/Effect/DeadMonsterNormal")->CollectHereAndBelow(parts);
  ASSERT_EQ(parts.size(), 3u);
  EXPECT_EQ(parts[0]->sprite.Name(), "monster/big_flash");
  EXPECT_EQ(parts[2]->Object().scale.x, 0.25f);

  RunFrames(15);
  EXPECT_LT(parts[0]->colour.a, 0.1f) << "the flash should fade quickly";
  RunFrames(35);  // until the effect has ended and returned to its pool
  battle->Show({.kind = Cue::Effect, .name = "Effect/DeadMonsterNormal", .shownOn = &monster});
  RunFrames(1);
  EXPECT_LT(parts[0]->Object().Parent()->LocalPosition().Length(), 10);
}

}  // namespace
}  // namespace Viza
