#pragma once
#include "lobby/guidance/guide_views.h"

namespace Viza {

/// Shows the views of the guides, one at a time, above the lobby and its popups.
class UIGuidance : public Component {
 public:
  /// Shows or hides a cover that blocks touches.
  void SetInputBlocked(bool isOn) { inputBlock->SetActive(isOn); }
  void HideAllGuide();

  // ---- Steps. Each replaces the previous one. A step whose target is null is skipped.
  Routine Dialogue(Messages messages);
  Routine Focus(Ref<GuidanceTarget> target, GuideFingerAnchor fingerAnchor);
  Routine FocusButton(Ref<Button> button, GuideFingerAnchor fingerAnchor);
  Routine FocusDialogue(MessageGetter message, Ref<GuidanceTarget> target, GuideFingerAnchor fingerAnchor);
  Routine FocusButtonDialogue(MessageGetter message, Ref<Button> button, GuideFingerAnchor fingerAnchor);
  Routine HighlightDialogue(Ref<GuidanceTarget> target, Messages messages,
                            std::optional<float> overrideDuration);
  /// Highlights any area, also one without a GuidanceTarget.
  Routine HighlightDialogue(Ref<SceneObject> area, Messages messages,
                            std::optional<float> overrideDuration = {});

  void OnCreated() override;

 private:
  Ref<SceneObject> inputBlock;
  Ref<FocusGuide> uiFocus;
  Ref<DialogueGuide> uiDialogue;
  Ref<HighlightDialogueGuide> uiHighlightDialogue;
  Ref<FocusDialogueGuide> uiFocusDialogue;
  COMPONENT(UIGuidance, Component, inputBlock, uiFocus, uiDialogue, uiHighlightDialogue, uiFocusDialogue)
};

}  // namespace Viza
