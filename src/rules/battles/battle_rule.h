#pragma once

namespace Viza {

struct ConstantsGeneral;

/// The rewards and trophy losses of a duel. Trophy parameters are the counts before the duel; `winStreak`
/// includes the duel.
namespace BattleRule {

/// The base of the winner's gain and the loser's loss, before rounding. It is lower if the winner has more
/// trophies than the loser.
float GetBaseTrophy(int winnerTrophy, int loserTrophy);
int GetBaseWonTrophy(int winnerTrophy, int loserTrophy);
int GetBaseLostTrophy(int winnerTrophy, int loserTrophy);

// Additional trophies for a winning streak. The overload without `general` uses the current title data.
int GetStreakTrophy(int winnerTrophy, int winStreak, const ConstantsGeneral& general);
int GetStreakTrophy(int winnerTrophy, int winStreak);

int wonTrophy(int winnerTrophy, int loserTrophy, int winStreak, const ConstantsGeneral& general);
int wonTrophy(int winnerTrophy, int loserTrophy, int winStreak);

/// The loser's loss, limited so that they stay in their tier.
int lostTrophy(int winnerTrophy, int loserTrophy);

int wonCoin(int winStreak);

/// Returns 3 for the winner. The loser gets one crown for each hit point that the winner lost.
int earnedCrown(bool isWin, int winnerHP);
/// Like the overload above, for battles whose sides don't start with three hit points. The winner gets
/// `loserMaxHP` crowns.
int earnedCrown(bool isWin, int winnerMaxHP, int loserMaxHP, int winnerHP);

}  // namespace BattleRule
}  // namespace Viza
