#pragma once
#include <vector>

#include "rules/battles/battle_types.h"

namespace Viza {

/// The steps of the phases SelectingBoss, Wave and Boss, as numbers in `currentStateProgress`. Before the
/// next phase, there is a short pause.
struct PhaseStep {
  enum { Entered, Announced, Fighting, Over, Pausing };
};
/// The steps of the phase Starting.
struct StartingStep {
  enum { Entered, Loading, Intro };
};

/// The state of a battle that the master shares with the other client. Times are in milliseconds of the
/// battle's clock.
struct GameStateInfo {
  GameState gameState{};
  int currentStateProgress = 0;  // PhaseStep, or StartingStep, or the TutorialStep
  int waveRound = 0;
  std::vector<BossType> currentBoss;
  int startServerTimestamp = 0;
  int endServerTimestamp = 0;
  int spawnedBossCountInWave = 0;
  int startRoomServerTimestamp = 0;
  bool loaded = false;
};
BOOST_DESCRIBE_STRUCT(GameStateInfo, (),
                      (gameState, currentStateProgress, waveRound, currentBoss, startServerTimestamp,
                       endServerTimestamp, spawnedBossCountInWave, startRoomServerTimestamp, loaded))

}  // namespace Viza
