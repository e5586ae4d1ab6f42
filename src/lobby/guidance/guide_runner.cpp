// The life of a guide. What its steps do is in guide_steps.cpp.
#include "lobby/guidance/guide_runner.h"

#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/stage.h"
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
  Start(GuideAsync(std::move(sequence)), _process);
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
    const Popup* front = FrontPopup();
    _knownPopups = front ? front->ComponentID : 0;
    const GuideCommandTypes type = _guideSequence.CommandQueue.front().type;
    co_await PlayCommandAsync(_guideSequence.CommandQueue.front());
    // A popup that came with the last tap doesn't belong to the next step, which would cover it: then nobody
    // could close it.
    if (type == GuideCommandTypes::Dialogue || type == GuideCommandTypes::HighlightDialogue)
      co_await Until{[this] { return !HasNewPopup(); }};
    if (Ongoing()) _guideSequence.CommandQueue.pop_front();  // unless the step has ended the guide
  }
  EndProcess();
}

void GuideRunner::EndProcess() {
  const auto trigger = std::exchange(_guideSequence, {}).Trigger;
  if (trigger) Log(Format("{0} finished.", NameOf(*trigger)));
  _ui->HideAllGuide();
  _ui->SetInputBlock(false);
}

/// A popup that the guide hasn't expected opens below it. The guide steps aside until the player has closed
/// it.
void GuideRunner::OnFrame() {
  if (Ongoing() && !_process.IsRunning()) EndProcess();  // a step that fails holds nobody
  _ui->Object().Get<Canvas>()->SetEnabled(!Ongoing() || !HasNewPopup());
}

bool GuideRunner::HasNewPopup() const {
  const Popup* front = FrontPopup();
  return front && front->ComponentID > _knownPopups;
}

}  // namespace Viza
