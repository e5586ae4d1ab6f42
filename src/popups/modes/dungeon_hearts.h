#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

/// NORMAL_POPUP is for a dungeon's popup. It shows the time until the next heart only if the player has none.
/// SMALL_ALWAYS is for the list of dungeons. It shows the time whenever a heart is missing.
DEFINE_ENUM(DUNGEON_HEART_MODE, NORMAL_POPUP, SMALL_ALWAYS)

/// The player's hearts, and the time until the next one arrives. A dungeon game costs one heart.
class DungeonHearts : public Component {
 public:
  DUNGEON_HEART_MODE mode = DUNGEON_HEART_MODE::SMALL_ALWAYS;

  void Show();
  void OnEnabled() override { StartRoutine(UpdateRegularly()); }

 private:
  Routine UpdateRegularly();

  std::vector<Ref<Image>> dungeonHearts;
  Ref<Label> heartCountText, remainingTimeText;
  // In a dungeon's popup, `conImage` shows the price of a game. Without a heart, the remaining time replaces
  // it.
  Ref<SceneObject> remainingTimePanel, conImage;
  COMPONENT(DungeonHearts, Component, dungeonHearts, heartCountText, remainingTimeText, remainingTimePanel,
            conImage)
};

}  // namespace Viza
