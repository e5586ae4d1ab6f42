#include "engine/draw/label.h"
#include "tutorial/tutorial_state_machine.h"

namespace Viza {

/// For developers: the step at which the tutorial's battle is. Empty elsewhere.
class TutorialDebugUI : public Component {
 public:
  void OnStarted() override {
    stateText = Object().Find("State")->Get<Label>();
    progressText = Object().Find("Progress")->Get<Label>();
  }
  void OnFrame() override {
    const auto* machine = TutorialStateMachine::Instance();
    stateText->text = machine ? std::string(NameOf(machine->gameStateInfo.gameState)) : "";
    progressText->text = machine ? std::to_string(machine->gameStateInfo.currentStateProgress) : "";
  }

 private:
  Ref<Label> stateText, progressText;
  COMPONENT(TutorialDebugUI, Component)
};
REGISTER_COMPONENT(TutorialDebugUI);

}  // namespace Viza
