#include "services/results/battle_limits.h"

#include <gtest/gtest.h>

#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "bots/simulation/simulated_battle.h"
#include "bots/simulation/simulated_sides.h"
#include "engine/log.h"

namespace Viza {
namespace {

/// Summons, merges or powers up whatever is possible. Called many times a second.
void DoNextPossibleAction(Player& side) {
  if (side.Summon()) return;
  for (const VizaField::Slot& from : side.VizaField.VizaSlots())
    for (const VizaField::Slot& to : side.VizaField.VizaSlots())
      if (from.viza && to.viza && from.viza != to.viza && from.viza->vizaType == to.viza->vizaType &&
          from.viza->dotCount == to.viza->dotCount && from.viza->MergeTo(*to.viza))
        return;
  for (int slot = 0; slot < Constants::handVizaCount; ++slot) side.PowerUp(slot);
}

/// Both players have towers of the highest level and act as fast as possible. The limits must allow this,
/// even if the server notices a second late that the battle has begun.
TEST(BattleLimits, AllowTheFastestPossiblePlay) {
  constexpr int kDelaySeconds = 1, kSeconds = 240;
  const std::pair<GameMode, const char*> cases[] = {
      {GameMode::Battle, ""}, {GameMode::Mirror, ""}, {GameMode::Coop, ""}, {GameMode::Dungeon, "D006"}};
  for (const auto& [mode, dungeon] : cases) {
    for (const int seed : {1, 2}) {
      SCOPED_TRACE(std::string(NameOf(mode)) + ", seed " + std::to_string(seed));
      SimulatedBattle game({.mode = mode, .dungeon = dungeon, .seed = seed}, PickEqualSides(15, {}, seed));
      const World::Scope scope(game.GetWorld());
      SetLogSink([](LogLevel, std::string_view) {});
      const Battle& battle = game.Battle();
      for (int step = 0; step < 50 * kSeconds && !battle.GSM->IsEndSquenceState(); ++step) {
        game.GetWorld().RunFrame(0.02f);
        for (Player* side : battle.sides) DoNextPossibleAction(*side);
        const BattleLimits limits(mode, std::max(step / 50 - kDelaySeconds, 0), battle.dungeonWaves.get());
        ASSERT_LE(battle.GSM->gameStateInfo.waveRound, limits.maxWave) << "after " << step / 50 << " s";
        for (const Player* side : battle.sides) {
          ASSERT_LE(std::max({int{side->MergeCount}, int{side->NormalTowerSummonedCount},
                              int{side->Dot7SummonedCount}, int{side->PowerUpCount},
                              int{side->ActiveSkillUseCount}}),
                    limits.maxActions)
              << "after " << step / 50 << " s";
          ASSERT_LE(side->GetMonsterKillCount(), limits.maxKills) << "after " << step / 50 << " s";
          ASSERT_LE(side->BossKillCount, limits.maxBossKills) << "after " << step / 50 << " s";
        }
      }
    }
  }
}

/// One player has no summon points for dice, so their king falls early. The limits must allow this.
TEST(BattleLimits, AllowAnUndefendedKingToFall) {
  constexpr int kDelaySeconds = 1, kSeconds = 240;
  for (const int seed : {1, 2, 3, 4}) {
    SimulatedBattle game({.seed = seed}, PickEqualSides(15, {}, seed));
    const World::Scope scope(game.GetWorld());
    SetLogSink([](LogLevel, std::string_view) {});
    const Battle& battle = game.Battle();
    int step = 0;
    for (; step < 50 * kSeconds && !battle.GSM->IsEndSquenceState(); ++step) {
      game.GetWorld().RunFrame(0.02f);
      DoNextPossibleAction(*battle.sides[0]);
      battle.sides[1]->SPMine = 0;
      battle.sides[1]->SPMaster = 0;
    }
    EXPECT_LT(step, 50 * kSeconds);
    EXPECT_TRUE(BattleLimits(GameMode::Battle, step / 50 - kDelaySeconds, nullptr).canKingHaveFallen)
        << "after " << step / 50 << " s";
  }
}

}  // namespace
}  // namespace Viza
