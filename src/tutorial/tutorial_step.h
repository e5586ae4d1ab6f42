#pragma once
#include "engine/describe.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The steps of the tutorial's battle. Its script (Timeline.xml) uses the same names. The battle stores each
/// step as a game state and a progress number.
enum class TutorialStep {
  // While the battle runs
  LayOut = 0,
  Ready = 1,
  FirstWave = 2,
  EarnForSoul = 3,
  Defend = 4,
  DefendOn = 5,
  EarnForPowerUp = 6,
  DefendBoth = 20,

  // While the battle is paused
  Read = 10'000,
  SummonFirst = Read + 1001,
  SummonMore = Read + 1,
  SummonSoul = Read + 2,
  MergeSouls = Read + 3,
  SummonTwoSouls = Read + 4,
  MergeTwoSouls = Read + 5,
  SummonTwoMore = Read + 6,
  BeginMerging = Read + 8,
  MergeFires = Read + 9,
  MergeWinds = Read + 10,
  MergeLargerWinds = Read + 11,
  MergeLargerFires = Read + 12,
  MergeElectrics = Read + 13,
  MergedAll = Read + 1013,
  AllowPowerUp = Read + 14,
  PowerUp = Read + 15,
  PowerUpAgain = Read + 16,
  PoweredUp = Read + 17,
  StartBothWaves = Read + 20,
  BothWavesStarted = Read + 21,
  PlaceOpponent = Read + 22,
  OpponentArrives = Read + 23,
  OpponentStands = Read + 24
};
DESCRIBE_ENUM(TutorialStep, LayOut, Ready, FirstWave, EarnForSoul, Defend, DefendOn, EarnForPowerUp,
              DefendBoth, Read, SummonFirst, SummonMore, SummonSoul, MergeSouls, SummonTwoSouls,
              MergeTwoSouls, SummonTwoMore, BeginMerging, MergeFires, MergeWinds, MergeLargerWinds,
              MergeLargerFires, MergeElectrics, MergedAll, AllowPowerUp, PowerUp, PowerUpAgain, PoweredUp,
              StartBothWaves, BothWavesStarted, PlaceOpponent, OpponentArrives, OpponentStands)

constexpr GameState StateOf(TutorialStep step) {
  return step < TutorialStep::Read ? GameState::Tutorial_Progress : GameState::Tutorial_Pause;
}
constexpr int ProgressOf(TutorialStep step) {
  return static_cast<int>(step) % static_cast<int>(TutorialStep::Read);
}
constexpr TutorialStep StepOf(GameState state, int progress) {
  return static_cast<TutorialStep>(
      progress + (state == GameState::Tutorial_Pause ? static_cast<int>(TutorialStep::Read) : 0));
}

}  // namespace Viza
