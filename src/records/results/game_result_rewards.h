#pragma once
#include "records/player_history.h"

namespace Viza {

struct ConstantsGeneral;
struct GameResultInformation;
struct PlayerGameProgress;

/// The player's state before a game. The game's rewards depend on it.
struct PlayerBeforeGame {
  int winStreak = 0;  // negative: number of games lost in a row
  int battleTrophy = 0;
  int maxBattleTrophy = 0;
  bool isTicketLimitReached = false;  // the player can't win any more Quorin tickets today
  bool isSeasonOngoing = false;
};

/// The changes that a finished game makes to one player's account.
struct GameResultRewards {
  PlayerData_History history;  // includes the change in trophies, and the coins, diamonds and tickets won
  bool isCounted = true;       // false for draws, void games, and `Battle` games with a friend
  int win = 0;                 // `win` and `lose` stay 0 in games with a partner
  int lose = 0;
  int winStreak = 0;  // the new value
  int coopAdmission = 0;
  int seasonCrowns = 0;
};

// The client and the server both calculate with these functions, so that the screen shows what the account
// receives. A GameResultInformation describes the game from one player's point of view.

GameResultRewards GetGameResultRewards(const GameResultInformation& result, const PlayerBeforeGame& before,
                                       const ConstantsGeneral& constants);

/// The streak after a game. A win starts or continues a positive streak, a loss a negative one.
int NextSignedStreak(int streak, bool isWin);

void ApplyGameProgress(PlayerGameProgress& progress, const GameResultInformation& result);

}  // namespace Viza
