// A scene in which developers can check what guides look like: `game --scene OnboardingScene`.
#include "core/scenes/base_scene.h"
#include "engine/log.h"
#include "lobby/guidance/ui_guidance.h"
#include "start/loader.h"

namespace Viza {

/// Plays the test guide on the objects of the scene, without recording that it was played.
class OnboardingScene : public BaseScene {
 public:
  void OnCreated() override {
    BaseScene::OnCreated();
    if (!Loader::Loaded()) Instantiate("loader");
    btn1->SetActive(false);
    btn2->SetActive(false);
    _guideSequence = GuideSequenceData::GetSequences(GuidanceTrigger::Test);
  }

 private:
  void StartGuideSequence() {
    if (!_process.IsRunning()) StartRoutine(GuideSequenceAsync(), _process);
  }
  void OnClickedTestButton() {
    Log("Thank you!");
    btn2->SetActive(true);
  }

  Ref<GuidanceTarget> FindTarget(const GuideCommand& command) const {
    std::vector<GuidanceTarget*> targets;
    Object().CollectHereAndBelow(targets);
    for (GuidanceTarget* target : targets)
      if (target->IsEqual(command.trigger, command.sequenceNumber, command.targetType)) return target;
    return nullptr;
  }

  Routine GuideSequenceAsync() {
    btn1->SetActive(true);
    btn2->SetActive(false);
    for (auto& steps = _guideSequence.CommandQueue; !steps.empty(); co_await NextFrame{}) {
      co_await Play(steps.front());
      steps.pop_front();
    }
    _ui->HideAllGuide();
    _guideSequence = GuideSequenceData::GetSequences(GuidanceTrigger::Test);
  }

  Routine Play(GuideCommand command) {
    const Ref<GuidanceTarget> target = FindTarget(command);
    if (command.type == GuideCommandTypes::Dialogue) co_await _ui->Dialogue(command.messageGetters);
    if (command.type == GuideCommandTypes::Focus) co_await _ui->Focus(target, command.fingerAnchor);
    if (command.type == GuideCommandTypes::FocusDialogue)
      co_await _ui->FocusDialogue(command.messageGetters.front(), target, command.fingerAnchor);
    if (command.type == GuideCommandTypes::HighlightDialogue)
      co_await _ui->HighlightDialogue(target, command.messageGetters, {});
  }

  Ref<UIGuidance> _ui;
  Ref<SceneObject> btn1, btn2;
  GuideSequence _guideSequence;
  RoutineHandle _process;
  COMPONENT(OnboardingScene, BaseScene, _ui, btn1, btn2, StartGuideSequence, OnClickedTestButton)
};
REGISTER_COMPONENT(OnboardingScene);

}  // namespace Viza
