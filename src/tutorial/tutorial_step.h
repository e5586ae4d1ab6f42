#pragma once
#include "engine/describe.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The steps of the tutorial's battle. Its script (Timeline.xml) uses the same names. The battle stores each
/// step as a game state and a progress number.
enum class TutorialStep {
  // While the battle runs
  SetUpBoard = 0,
  Ready = 1,
  FirstWave = 2,
  EarnForSoulDie = 3,
  Defend = 4,
  ContinueDefending = 5,
  EarnForPowerUp = 6,
  DefendBoth = 20,

  // While the battle is paused
  ReadHint = 10'000,
  SummonFirst = ReadHint + 1001,
  SummonMore = ReadHint + 1,
  SummonSoul = ReadHint + 2,
  MergeSouls = ReadHint + 3,
  SummonTwoSouls = ReadHint + 4,
  MergeTwoSouls = ReadHint + 5,
  SummonTwoMore = ReadHint + 6,
  BeginMerging = ReadHint + 8,
  MergeFires = ReadHint + 9,
  MergeWinds = ReadHint + 10,
  MergeLargerWinds = ReadHint + 11,
  MergeLargerFires = ReadHint + 12,
  MergeElectrics = ReadHint + 13,
  MergedAll = ReadHint + 1013,
  AllowPowerUp = ReadHint + 14,
  PowerUp = ReadHint + 15,
  PowerUpAgain = ReadHint + 16,
  PoweredUp = ReadHint + 17,
  StartBothWaves = ReadHint + 20,
  BothWavesStarted = ReadHint + 21,
  PlaceOpponent = ReadHint + 22,
  OpponentArrives = ReadHint + 23,
  OpponentIsReady = ReadHint + 24
};
DESCRIBE_ENUM(TutorialStep, SetUpBoard, Ready, FirstWave, EarnForSoulDie, Defend, ContinueDefending,
              EarnForPowerUp, DefendBoth, ReadHint, SummonFirst, SummonMore, SummonSoul, MergeSouls,
              SummonTwoSouls, MergeTwoSouls, SummonTwoMore, BeginMerging, MergeFires, MergeWinds,
              MergeLargerWinds, MergeLargerFires, MergeElectrics, MergedAll, AllowPowerUp, PowerUp,
              PowerUpAgain, PoweredUp, StartBothWaves, BothWavesStarted, PlaceOpponent, OpponentArrives,
              OpponentIsReady)

constexpr GameState StateOf(TutorialStep step) {
  return step < TutorialStep::ReadHint ? GameState::Tutorial_Progress : GameState::Tutorial_Pause;
}
constexpr int ProgressOf(TutorialStep step) {
  return static_cast<int>(step) % static_cast<int>(TutorialStep::ReadHint);
}
constexpr TutorialStep StepOf(GameState state, int progress) {
  return static_cast<TutorialStep>(
      progress + (state == GameState::Tutorial_Pause ? static_cast<int>(TutorialStep::ReadHint) : 0));
}

}  // namespace Viza
