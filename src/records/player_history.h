#pragma once
#include <optional>
#include <string>
#include <vector>

#include "rules/battles/battle_outcome.h"
#include "rules/battles/battle_types.h"
#include "rules/towers/tower_records.h"

namespace Viza {

/// The record of a finished battle for one of its players.
struct PlayerData_History {
  bool wasBattleWithFriend = false;
  GameMode gameMode{};
  std::string gameId;
  std::string opponentId;
  std::optional<BattleOutcome> outcome;  // missing in records from before version 1.1; use Outcome()
  bool isWin = false;                    // if true, the `winner…` members describe the player
  bool isDraw = false;                   // in a draw, the `winner…` members describe the opponent
  bool isSurrender = false;
  bool isCompleted = false;
  int trophyDiff = 0;
  int maxTrophyDiff = 0;
  int maxWaveDiff = 0;
  int wonCoin = 0;                   // without the bonus of the wheel
  std::optional<float> boostFactor;  // by which the wheel has multiplied the coins, if the player used it
  int wonDiamond = 0;
  int wonTicket = 0;
  int earnedCrown = 0;
  std::string winnerNickName;
  int winnerTrophy = 0;
  std::string winnerKing;
  std::vector<VizaType> winnerVizaTypes;
  std::vector<TowerAttr> winnerVizaAttrs;
  int winnerHP = 0;
  std::string loserNickName;
  int loserTrophy = 0;
  std::string loserKing;
  std::vector<VizaType> loserVizaTypes;
  std::vector<TowerAttr> loserVizaAttrs;
  int loserHP = 0;
  int wave = 0;
  int duration = 0;
  int endedAt = 0;  // Unix seconds
  int finalWave = 0;

  BattleOutcome Outcome() const;
  int GetCoinsWithBoost() const;
};
BOOST_DESCRIBE_STRUCT(PlayerData_History, (),
                      (wasBattleWithFriend, gameMode, gameId, opponentId, outcome, isWin, isDraw, isSurrender,
                       isCompleted, trophyDiff, maxTrophyDiff, maxWaveDiff, wonCoin, boostFactor, wonDiamond,
                       wonTicket, earnedCrown, winnerNickName, winnerTrophy, winnerKing, winnerVizaTypes,
                       winnerVizaAttrs, winnerHP, loserNickName, loserTrophy, loserKing, loserVizaTypes,
                       loserVizaAttrs, loserHP, wave, duration, endedAt, finalWave))

}  // namespace Viza
