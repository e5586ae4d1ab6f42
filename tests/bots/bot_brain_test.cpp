#include "bots/bot_brain.h"
#include "battle/core/towers/normal_tower_base.h"
#include "fixtures/one_world.h"
#include "fixtures/trial_battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

using enum VizaType;

/// Lets a bot play the player's side of a battle. The battle stays in its wave unless the test changes the
/// phase.
class BotBrainTest : public OneWorld {
 protected:
  void RunBot(const BotStrategy& strategy, int seconds, GameMode mode = GameMode::Battle) {
    auto& brain = EnsureBattle(mode).Object().AddChild("Bot").Add<BotBrain>();
    brain.player = &OwnSide();
    brain.Setup({.strategy = strategy});
    RunFrames(50 * seconds);
  }
  BattleRunner& EnsureBattle(GameMode mode = GameMode::Battle) {
    if (!m_runner)
      m_runner = &StartBattle(std::make_unique<FixedPhaseStateMachine>(GameState::Wave), 0, mode);
    return *m_runner;
  }
  Player& OwnSide() { return EnsureBattle().battle->Player; }
  void Place(const std::vector<std::pair<VizaType, int>>& dice) {
    int index = 0;
    for (const auto& [type, pips] : dice) {
      OwnSide().VizaField.PlaceNormalTower({index / 5, index % 5}, type, pips, VizaCreationType::Default);
      ++index;
    }
    RunFrames(50);
  }
  /// Lets a bot with 15 dice and 100 SP play for a second. A power-up costs 100 SP, a summon only 20. Returns
  /// the resulting power-up level of the first tower in the hand.
  int PowerUpWithFifteenDice(GameMode mode) {
    EnsureBattle(mode);
    OwnSide().SPMine = 1000;
    Place(std::vector(14, std::pair(Joker, 1)));
    EXPECT_TRUE(OwnSide().Summon());
    OwnSide().SPMine = 100;
    RunBot({}, 1);
    return OwnSide().HandPowerUp.At(0);
  }
  void PlaceReadyKing() {
    OwnSide().VizaField.PlaceKingTower(KingTowerType::Iron);
    OwnSide().VizaField.KingTower()->InitSkillTimeStamp(-100'000);
  }
  int CountDice() { return OwnSide().VizaField.GetTotalVizaCount(); }

 private:
  BattleRunner* m_runner = nullptr;
};

TEST_F(BotBrainTest, SummonsWhileItCanPay) {
  OwnSide().SPMine = 10 + 20 + 30 + 39;
  RunBot({}, 4);
  EXPECT_EQ(OwnSide().NormalTowerSummonedCount, 3);
  EXPECT_EQ(OwnSide().SP(), 39);
}

TEST_F(BotBrainTest, MergesOnlySinglePipsWhileSlotsAreFree) {
  OwnSide().SPMine = 0;
  Place(
      {{Fire, 2}, {Fire, 2}, {Joker, 1}, {Joker, 1}, {Electric, 1}, {Electric, 1}, {Frozen, 1}, {Frozen, 1}});
  RunBot({.noMerges = {"Frozen"}}, 10);
  EXPECT_EQ(OwnSide().MergeCount, 1) << "only the two Electric towers should merge";
  EXPECT_EQ(OwnSide().VizaField.GetNormalTowerFromSlot({0, 4})->dotCount, 2)
      << "the later tower should merge onto the earlier one";
}

TEST_F(BotBrainTest, MergesAnyPairOnceTheBoardIsFull) {
  OwnSide().SPMine = 0;
  std::vector<std::pair<VizaType, int>> dice(13, {Joker, 1});
  dice.insert(dice.end(), 2, {Fire, 3});
  Place(dice);
  RunBot({}, 2);
  EXPECT_EQ(OwnSide().MergeCount, 1);
}

TEST_F(BotBrainTest, AlwaysMergesTheConfiguredKinds) {
  OwnSide().SPMine = 0;
  Place({{Fire, 2}, {Fire, 2}});
  RunBot({.mergeAlways = {"Fire"}}, 2);
  EXPECT_EQ(OwnSide().MergeCount, 1);
}

TEST_F(BotBrainTest, PowersUpIfNotMoreExpensiveThanASummon) {
  OwnSide().SPMine = 150;
  OwnSide().SCost = 90;
  Place({{Fire, 1}});
  ASSERT_TRUE(OwnSide().Summon());  // power-ups are only possible after the first summon
  OwnSide().SPMine = 100;
  RunBot({.noPowerups = {"Fire"}}, 1);
  EXPECT_EQ(OwnSide().HandPowerUp.At(0), 1);
  EXPECT_EQ(OwnSide().HandPowerUp.At(1), 2) << "the bot should choose the first tower that it may power up";
}

TEST_F(BotBrainTest, SavesForTheNextDieIfItHasNone) {
  OwnSide().SPMine = 10;
  ASSERT_TRUE(OwnSide().Summon());  // power-ups are only possible after the first summon
  RunFrames(50);
  for (const VizaField::Slot& slot : OwnSide().VizaField.VizaSlots())
    if (slot.viza) OwnSide().VizaField.RemoveNormalTower(slot.viza->fieldPosition, VizaCreationType::Default);
  OwnSide().SPMine = 100;
  OwnSide().SCost = 110;
  RunBot({}, 20);
  EXPECT_EQ(OwnSide().SP(), 100);
  OwnSide().SPMine = 110;
  RunFrames(50);
  EXPECT_EQ(CountDice(), 1);
}

TEST_F(BotBrainTest, PowersUpAtAnyPriceOnceTheBoardIsFull) {
  EXPECT_EQ(PowerUpWithFifteenDice(GameMode::Battle), 2);
}
TEST_F(BotBrainTest, DoesNotTreatFifteenDiceAsFullInCoop) {
  EXPECT_EQ(PowerUpWithFifteenDice(GameMode::Coop), 1);
}

TEST_F(BotBrainTest, ReportsUnknownNamesAndDoesNothing) {
  RunBot({.noMerges = {"Fier"}}, 2);
  ASSERT_EQ(errors.size(), 1U);
  EXPECT_NE(errors[0].find("Fier"), std::string::npos);
  errors.clear();
  EXPECT_EQ(CountDice(), 0);
}

TEST_F(BotBrainTest, CastsItsKingsSkillAtABoss) {
  PlaceReadyKing();
  RunBot({.skills = {"OnBoss"}}, 2);
  EXPECT_EQ(OwnSide().ActiveSkillUseCount, 0);
  OwnSide().battle.GSM->gameStateInfo.gameState = GameState::Boss;
  RunFrames(100);
  EXPECT_EQ(OwnSide().ActiveSkillUseCount, 1);
}

TEST_F(BotBrainTest, CastsItsKingsSkillWhenAMonsterComesClose) {
  PlaceReadyKing();
  RunBot({.skills = {"OnDanger", "OnBoss"}}, 2);
  EXPECT_EQ(OwnSide().ActiveSkillUseCount, 0);
  OwnSide().MonsterManager.Spawn(MonsterType::Normal, Owner::Player, 1'000'000'000, 1);
  OwnSide().MonsterManager.Monsters().back()->distance = OwnSide().MonsterManager.TotalDistance() * 0.5f;
  RunFrames(100);
  EXPECT_EQ(OwnSide().ActiveSkillUseCount, 1);
}

}  // namespace
}  // namespace Viza
