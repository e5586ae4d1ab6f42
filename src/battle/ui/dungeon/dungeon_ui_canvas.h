#pragma once
#include "battle/ui/canvas/mode_ui_canvases.h"

namespace Viza {

class DungeonGuide;

/// The interface of a dungeon, which also shows the bosses that are about to appear.
class DungeonUICanvas : public CoopUICanvas {
 protected:
  void UpdateScreens() override;

 private:
  Ref<DungeonGuide> dungeonGuide;
  COMPONENT(DungeonUICanvas, CoopUICanvas, dungeonGuide)
};

}  // namespace Viza
