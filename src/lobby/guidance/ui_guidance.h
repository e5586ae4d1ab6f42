#pragma once
#include "lobby/guidance/guide_views.h"

namespace Viza {

/// All that guides show, one view at a time, above whatever they point at.
class UIGuidance : public Component {
 public:
  /// Keeps the player from touching anything.
  void SetInputBlock(bool isOn) { inputBlock->SetActive(isOn); }
  void HideAllGuide();

  // ---- Steps. Each hides what was shown before; one without a target shows nothing.
  Routine Dialogue(Messages messages);
  Routine Focus(Ref<GuidanceTarget> target, GuideFingerAnchor fingerAnchor);
  Routine FocusButton(Ref<Button> button, GuideFingerAnchor fingerAnchor);
  Routine FocusDialogue(MessageGetter message, Ref<GuidanceTarget> target, GuideFingerAnchor fingerAnchor);
  Routine FocusButtonDialogue(MessageGetter message, Ref<Button> button, GuideFingerAnchor fingerAnchor);
  Routine HighlightDialogue(Ref<GuidanceTarget> target, Messages messages,
                            std::optional<float> overrideDuration);
  /// An area that bears no mark.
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
