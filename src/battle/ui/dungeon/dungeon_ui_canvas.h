#pragma once
#include "battle/ui/canvas/mode_ui_canvases.h"

namespace Viza {

class DungeonGuide;

/// Two players in a dungeon: beside the waves they see which bosses are about to come.
class DungeonUICanvas : public CoopUICanvas {
 protected:
  void UpdateScreens() override;

 private:
  Ref<DungeonGuide> dungeonGuide;
  COMPONENT(DungeonUICanvas, CoopUICanvas, dungeonGuide)
};

}  // namespace Viza
