#pragma once

namespace Viza {

struct ConstantsGeneral;

/// What a duel brings and costs. A trophy count is the one before the duel, a streak the one after it.
namespace BattleRule {

/// Trophies that change hands before rounding; fewer when the stronger player wins.
float GetBaseTrophy(int winnerTrophy, int loserTrophy);
int GetBaseWonTrophy(int winnerTrophy, int loserTrophy);
int GetBaseLostTrophy(int winnerTrophy, int loserTrophy);

// What a streak adds: as the content says, else as the current title data says.
int GetStreakTrophy(int winnerTrophy, int winStreak, const ConstantsGeneral& general);
int GetStreakTrophy(int winnerTrophy, int winStreak);

int wonTrophy(int winnerTrophy, int loserTrophy, int winStreak, const ConstantsGeneral& general);
int wonTrophy(int winnerTrophy, int loserTrophy, int winStreak);

/// Never below the first trophy count of the loser's tier.
int lostTrophy(int winnerTrophy, int loserTrophy);

int wonCoin(int winStreak);

/// Three for the winner; for the loser, the hit points that the winner lost.
int earnedCrown(bool isWin, int winnerHP);
/// The same where the two sides begin with other hit points than three.
int earnedCrown(bool isWin, int winnerMaxHP, int loserMaxHP, int winnerHP);

}  // namespace BattleRule
}  // namespace Viza
