#include "battle/ui/results/result_streak_icon.h"

#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(ResultStreakIcon);

StreakChange GetStreakChange(bool hasWon, int streak) {
  using enum ResultStreakIconType;
  if (hasWon && streak >= 1) return {WinStreak, streak + 1};
  if (hasWon && streak <= -2) return {BrokenLossStreak, -streak};
  if (!hasWon && streak >= 2) return {BrokenWinStreak, streak};
  if (!hasWon && streak <= -1) return {LossStreak, 1 - streak};
  return {};
}

void ResultStreakIcon::SetIcon(const StreakChange& streak) {
  using enum ResultStreakIconType;
  Object().SetActive(streak.type != None);
  winStreakImage->SetEnabled(streak.type == WinStreak || streak.type == BrokenWinStreak);
  loseStreakImage->SetEnabled(streak.type == LossStreak || streak.type == BrokenLossStreak);
  brokenMark->SetActive(streak.type == BrokenWinStreak || streak.type == BrokenLossStreak);
  streakLabel->text = ToText(streak.count);
}

}  // namespace Viza
