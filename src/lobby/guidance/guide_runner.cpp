// Starts and ends the guides. guide_runner_steps.cpp runs their steps.
#include "lobby/guidance/guide_runner.h"

#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/stage.h"
#include "lobby/scene/main_scene.h"
#include "player/backend/quest_component.h"

namespace Viza {

Popup* GuideRunner::FrontPopup() {
  const BaseScene* scene = Spotlight::sceneCommand();
  return scene ? scene->GetCurrentPopup() : nullptr;
}

void GuideRunner::Init() {
  _ui = Instantiate("guidance/UIGuidance", &Object()).Get<UIGuidance>();
  World::Current().GetStage().activeSceneChanged.Add(this, [this] { _activeSceneChanged = true; });
}

void GuideRunner::StartGuide(GuideSequence sequence) {
  ForceStop();
  StartRoutine(GuideAsync(std::move(sequence)), _process);
}

void GuideRunner::ForceStop() {
  _process.Stop();
  EndProcess();
}

Routine GuideRunner::GuideAsync(GuideSequence sequence) {
  Log(Format("{0} started.", NameOf(*sequence.Trigger)));
  _guideSequence = std::move(sequence);
  QuestComponent::RequestDoneGuidance(*_guideSequence.Trigger);
  while (Ongoing()) {
    co_await PlayCommandAsync(_guideSequence.CommandQueue.front());
    if (Ongoing()) _guideSequence.CommandQueue.pop_front();  // the step may have ended the guide
  }
  EndProcess();
}

void GuideRunner::EndProcess() {
  const auto trigger = std::exchange(_guideSequence, {}).Trigger;
  if (trigger) Log(Format("{0} finished.", NameOf(*trigger)));
  _target = {};
  _ui->HideAllGuide();
  _ui->SetInputBlocked(false);
}

void GuideRunner::OnFrame() {
  if (Ongoing() && !_process.IsRunning()) EndProcess();  // a step has failed
}

/// Hides the guide while the front popup doesn't contain the guide's target. Otherwise the guide would block
/// the popup's buttons. Also hides the guide while the lobby is closed or covered.
void GuideRunner::OnLateFrame() {
  const MainScene* lobby = MainScene::Instance();
  // A closed popup still exists, but is inactive.
  const bool isTargetVisible = _target && _target->Object().IsActiveInScene();
  const Popup* popupOfTarget = isTargetVisible ? _target->Object().GetHereOrAbove<Popup>() : nullptr;
  _ui->Object().Get<Canvas>()->SetEnabled(lobby && lobby->CanBeTouched() && FrontPopup() == popupOfTarget);
}

}  // namespace Viza
