#include "rules/battles/battle_rule.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"

namespace Viza::BattleRule {

namespace {

constexpr int WON_COIN = 100;
constexpr int MAX_STREAK = 10;
constexpr int STREAK_COIN = 100;
constexpr int MAX_STREAK_COIN = 500;
constexpr int MAX_HP = 3;
constexpr int MAX_TROPHY_DIFF = 500;
constexpr int TROPHY_BASIC = 30;
constexpr int MIN_WINNER_TROPHY = 10;
constexpr float LOSER_TROPHY_RATE = 0.6666667f;
// Losers with fewer trophies lose proportionally less.
constexpr float kMinTrophyForFullLoss = 500;

/// A win's additional trophies for each earlier win of the streak, up to a streak of MAX_STREAK. Indexed by
/// the winner's trophies / 1000.
constexpr std::array kTrophiesPerStreakWin{10, 8, 7, 6, 5, 4, 3, 2, 1};

int GetTrophiesPerStreakWin(int trophy) {
  return kTrophiesPerStreakWin[static_cast<std::size_t>(
      std::clamp(trophy / 1000, 0, static_cast<int>(kTrophiesPerStreakWin.size()) - 1))];
}

const ConstantsGeneral& GetGeneralConstants() { return TitleData::instance().constants().general; }

}  // namespace

float GetBaseTrophy(int winnerTrophy, int loserTrophy) {
  const int difference = std::clamp(loserTrophy - winnerTrophy, -MAX_TROPHY_DIFF, MAX_TROPHY_DIFF);
  return static_cast<float>(difference) / TROPHY_BASIC + TROPHY_BASIC;
}

int GetBaseWonTrophy(int winnerTrophy, int loserTrophy) {
  return std::max(MIN_WINNER_TROPHY, static_cast<int>(std::ceil(GetBaseTrophy(winnerTrophy, loserTrophy))));
}

int GetBaseLostTrophy(int winnerTrophy, int loserTrophy) {
  const float full = std::ceil(GetBaseTrophy(winnerTrophy, loserTrophy) * LOSER_TROPHY_RATE);
  const float part = std::min(static_cast<float>(loserTrophy) / kMinTrophyForFullLoss, 1.0f);
  return static_cast<int>(std::ceil(part * full));
}

int GetStreakTrophy(int winnerTrophy, int winStreak, const ConstantsGeneral& general) {
  if (winStreak < 2 || !general.wst) return 0;
  return (std::min(winStreak, MAX_STREAK) - 1) * GetTrophiesPerStreakWin(winnerTrophy);
}

int GetStreakTrophy(int winnerTrophy, int winStreak) {
  return GetStreakTrophy(winnerTrophy, winStreak, GetGeneralConstants());
}

int wonTrophy(int winnerTrophy, int loserTrophy, int winStreak, const ConstantsGeneral& general) {
  return GetBaseWonTrophy(winnerTrophy, loserTrophy) + GetStreakTrophy(winnerTrophy, winStreak, general);
}

int wonTrophy(int winnerTrophy, int loserTrophy, int winStreak) {
  return wonTrophy(winnerTrophy, loserTrophy, winStreak, GetGeneralConstants());
}

int lostTrophy(int winnerTrophy, int loserTrophy) {
  const int trophiesAboveBase = loserTrophy - TrophyRule::GetBaseTrophy(TrophyRule::GetTier(loserTrophy));
  return std::min(GetBaseLostTrophy(winnerTrophy, loserTrophy), trophiesAboveBase);
}

int wonCoin(int winStreak) {
  if (winStreak < 1) return 0;
  return WON_COIN + std::min(STREAK_COIN * (winStreak - 1), MAX_STREAK_COIN);
}

int earnedCrown(bool isWin, int winnerHP) { return earnedCrown(isWin, MAX_HP, MAX_HP, winnerHP); }

int earnedCrown(bool isWin, int winnerMaxHP, int loserMaxHP, int winnerHP) {
  return isWin ? loserMaxHP : winnerMaxHP - winnerHP;
}

}  // namespace Viza::BattleRule
