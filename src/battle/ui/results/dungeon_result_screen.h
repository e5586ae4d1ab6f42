#pragma once
#include "battle/ui/results/coop_result_screen.h"

namespace Viza {

/// Shows whether two partners have cleared a dungeon, and which wave they have reached.
class DungeonResultScreen : public CoopResultScreen {
 public:
  void PlayMusic() override;
  void Preview() override;

 protected:
  void Setup(const GameResultInformation& game) override;
  void ShowVoidGame() override;

 private:
  Ref<Label> resultDungeonText, outcomeText;
  Ref<SceneObject> loseRibbon, winMark;
  bool isCompleted = false;
  COMPONENT(DungeonResultScreen, CoopResultScreen, resultDungeonText, outcomeText, loseRibbon, winMark,
            Preview)
};

}  // namespace Viza
