#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

/// NORMAL_POPUP, in a dungeon's popup, shows the time until the next heart only if the player has none.
/// SMALL_ALWAYS, in the small bar, shows it whenever a heart is missing.
DEFINE_ENUM(DUNGEON_HEART_MODE, NORMAL_POPUP, SMALL_ALWAYS)

/// The player's hearts, which are the price of a dungeon game, and the time until the next one.
class DungeonHearts : public Component {
 public:
  DUNGEON_HEART_MODE mode = DUNGEON_HEART_MODE::SMALL_ALWAYS;

  void Show();
  void OnEnabled() override { Start(Follow()); }

 private:
  Routine Follow();

  std::vector<Ref<Image>> dungeonHearts;
  Ref<Label> heartCountText, remainingTimeText;
  // In a popup, only one of them is shown: the remaining time, or the price of a game.
  Ref<SceneObject> remainingTimePanel, conImage;
  COMPONENT(DungeonHearts, Component, dungeonHearts, heartCountText, remainingTimeText, remainingTimePanel,
            conImage)
};

}  // namespace Viza
