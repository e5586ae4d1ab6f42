#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

/// When the hearts tell how long the next one takes: in a window that is about one game while none is left,
/// in a small bar while any is missing.
DEFINE_ENUM(DUNGEON_HEART_MODE, NORMAL_POPUP, SMALL_ALWAYS)

/// The hearts with which dungeons are entered, and when the next one comes.
class DungeonHearts : public Component {
 public:
  DUNGEON_HEART_MODE mode = DUNGEON_HEART_MODE::SMALL_ALWAYS;

  void Show();
  void OnEnabled() override { Start(Follow()); }

 private:
  Routine Follow();

  std::vector<Ref<Image>> dungeonHearts;
  Ref<Label> heartCountText, remainingTimeText;
  Ref<SceneObject> remainingTimePanel, conImage;  // in a window, what a game costs takes the time's place
  COMPONENT(DungeonHearts, Component, dungeonHearts, heartCountText, remainingTimeText, remainingTimePanel,
            conImage)
};

}  // namespace Viza
