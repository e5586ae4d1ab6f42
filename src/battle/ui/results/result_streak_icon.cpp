#include "battle/ui/results/result_streak_icon.h"

#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(ResultStreakIcon);

ResultStreak GetResultStreak(bool hasWon, int streak) {
  using enum ResultStreakIconType;
  if (hasWon && streak >= 1) return {Winning, streak + 1};
  if (hasWon && streak <= -2) return {LosingBroke, -streak};
  if (!hasWon && streak >= 2) return {WinningBroke, streak};
  if (!hasWon && streak <= -1) return {Losing, 1 - streak};
  return {};
}

void ResultStreakIcon::SetIcon(const ResultStreak& streak) {
  using enum ResultStreakIconType;
  Object().SetActive(streak.type != None);
  winStreakImage->SetEnabled(streak.type == Winning || streak.type == WinningBroke);
  loseStreakImage->SetEnabled(streak.type == Losing || streak.type == LosingBroke);
  failedImage->SetActive(streak.type == WinningBroke || streak.type == LosingBroke);
  streakLabel->text = ToText(streak.count);
}

}  // namespace Viza
