#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

/// How a game has changed a streak of wins or losses.
enum class ResultStreakIconType { None, WinStreak, BrokenWinStreak, LossStreak, BrokenLossStreak };

struct StreakChange {
  ResultStreakIconType type{};
  int count = 0;
  bool operator==(const StreakChange&) const = default;
};
/// Returns how a game has changed a player's streak. `streak` is its length before the game, negative for
/// losses.
StreakChange GetStreakChange(bool hasWon, int streak);

/// A flame for a winning streak, and a cold one for a losing streak. Crossed out when the streak has ended.
class ResultStreakIcon : public Component {
 public:
  void SetIcon(const StreakChange& streak);

 private:
  Ref<Image> winStreakImage, loseStreakImage;
  Ref<SceneObject> brokenMark;
  Ref<Label> streakLabel;
  COMPONENT(ResultStreakIcon, Component, winStreakImage, loseStreakImage, brokenMark, streakLabel)
};

}  // namespace Viza
