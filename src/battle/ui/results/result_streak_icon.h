#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

/// What a game did to a row of games won or lost.
enum class ResultStreakIconType { None, Winning, WinningBroke, Losing, LosingBroke };

struct ResultStreak {
  ResultStreakIconType type{};
  int count = 0;
  bool operator==(const ResultStreak&) const = default;
};
/// The streak is the one before the game; below 0 it counts lost games.
ResultStreak GetResultStreak(bool hasWon, int streak);

/// A flame for won games in a row, a cold one for lost ones; crossed out when the row has ended.
class ResultStreakIcon : public Component {
 public:
  void SetIcon(const ResultStreak& streak);

 private:
  Ref<Image> winStreakImage, loseStreakImage;
  Ref<SceneObject> failedImage;
  Ref<Label> streakLabel;
  COMPONENT(ResultStreakIcon, Component, winStreakImage, loseStreakImage, failedImage, streakLabel)
};

}  // namespace Viza
