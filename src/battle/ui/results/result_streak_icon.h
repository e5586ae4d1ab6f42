#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

/// How a game has changed a streak of wins or losses.
enum class ResultStreakIconType { None, Winning, WinningBroke, Losing, LosingBroke };

struct ResultStreak {
  ResultStreakIconType type{};
  int count = 0;
  bool operator==(const ResultStreak&) const = default;
};
/// Returns how a game has changed a player's streak. `streak` is its length before the game, negative for
/// losses.
ResultStreak GetResultStreak(bool hasWon, int streak);

/// A flame for a winning streak, and a cold one for a losing streak. Crossed out when the streak has ended.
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
