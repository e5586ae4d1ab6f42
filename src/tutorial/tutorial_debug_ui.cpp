#include "battle/scene/game_scene.h"
#include "engine/draw/label.h"

namespace Viza {

/// Shows the battle's state to developers, in tutorials and balance tests. Empty in other battles.
class TutorialDebugUI : public Component {
 public:
  void OnStarted() override {
    stateText = Object().Find("State")->Get<Label>();
    progressText = Object().Find("Progress")->Get<Label>();
  }
  void OnFrame() override {
    const GameScene* scene = GameScene::Instance();
    const GameType type = scene && scene->battle ? scene->battle->gameType : GameType::Online;
    const bool isShown = type == GameType::Tutorial || type == GameType::TowerBalance;
    const GameStateInfo state = isShown ? scene->battle->GSM->gameStateInfo : GameStateInfo();
    stateText->text = isShown ? std::string(NameOf(state.gameState)) : "";
    progressText->text = isShown ? std::to_string(state.currentStateProgress) : "";
  }

 private:
  Ref<Label> stateText, progressText;
  COMPONENT(TutorialDebugUI, Component)
};
REGISTER_COMPONENT(TutorialDebugUI);

}  // namespace Viza
