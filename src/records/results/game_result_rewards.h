#pragma once
#include "records/player_history.h"

namespace Viza {

struct ConstantsGeneral;
struct GameResultInformation;
struct PlayerGameProgress;

/// What a finished game is reckoned with, as it was before the game.
struct PlayerBeforeGame {
  int winStreak = 0;  // below 0: games lost in a row
  int battleTrophy = 0;
  int maxBattleTrophy = 0;
  bool isTicketRewardFull = false;  // no more co-op tickets today
  bool isSeasonOngoing = false;
};

/// What a finished game changes for one player.
struct GameResultRewards {
  PlayerData_History history;  // with all that was won and lost
  bool isCounted = true;       // a duel with a friend is not, and no void game
  int win = 0;                 // and lose: of games against an opponent
  int lose = 0;
  int winStreak = 0;  // the new one
  int coopAdmission = 0;
  int seasonCrowns = 0;  // those that count; the history of a dungeon shows its crowns also between seasons
};

// The player's own device and the services both reckon with these, out of the same result, so that the screen
// promises what the account gets. A result is always seen from one of the two players.

/// What a battle is worth.
GameResultRewards GetGameResultRewards(const GameResultInformation& result, const PlayerBeforeGame& before,
                                       const ConstantsGeneral& constants);

/// The streak after a game: it counts up from a win, and down from a loss.
int NextStreak(int streak, bool isWin);

/// Adds the game to the counters of what the player has done.
void ApplyGameProgress(PlayerGameProgress& progress, const GameResultInformation& result);

}  // namespace Viza
