/*
 * Turns the steps of a guide into calls of the matching view and waits until that view's routine
 * ends. A step first resolves its target to a button or an area, then hides the views and starts
 * its own. If there is no target, it returns before hiding anything, so the previous view stays as
 * it was.
 */
#include "lobby/guidance/ui_guidance.h"

#include "engine/log.h"

namespace Viza {

REGISTER_COMPONENT(UIGuidance);

void UIGuidance::OnCreated() {
  SetInputBlocked(false);
  HideAllGuide();
}

// The views don't hide themselves when their routines end, so GuideRunner also calls this between
// steps and at the end of a guide.
void UIGuidance::HideAllGuide() {
  uiFocus->Hide();
  uiDialogue->Hide();
  uiHighlightDialogue->Hide();
  uiFocusDialogue->Hide();
}

/// Returns the button that is the target or contains it.
static Button* ButtonOf(const GuidanceTarget& target) {
  Log(target.Object().name + " found.");
  // Null if no button is found, and the step is then skipped.
  return target.Object().GetHereOrAbove<Button>();
}

Routine UIGuidance::Dialogue(Messages messages) {
  HideAllGuide();
  co_await uiDialogue->StartGuide(std::move(messages));
}

Routine UIGuidance::Focus(Ref<GuidanceTarget> target, GuideFingerAnchor fingerAnchor) {
  if (target) co_await FocusButton(ButtonOf(*target), fingerAnchor);
}
Routine UIGuidance::FocusButton(Ref<Button> button, GuideFingerAnchor fingerAnchor) {
  if (!button) co_return;
  // Also hides the view that is about to be used, which its StartButtonGuide shows again.
  HideAllGuide();
  co_await uiFocus->StartButtonGuide(button, fingerAnchor);
}

Routine UIGuidance::FocusDialogue(MessageGetter message, Ref<GuidanceTarget> target,
                                  GuideFingerAnchor fingerAnchor) {
  if (target) co_await FocusButtonDialogue(std::move(message), ButtonOf(*target), fingerAnchor);
}
Routine UIGuidance::FocusButtonDialogue(MessageGetter message, Ref<Button> button,
                                        GuideFingerAnchor fingerAnchor) {
  if (!button) co_return;
  HideAllGuide();
  co_await uiFocusDialogue->StartButtonGuide(std::move(message), button, fingerAnchor);
}

Routine UIGuidance::HighlightDialogue(Ref<GuidanceTarget> target, Messages messages,
                                      std::optional<float> overrideDuration) {
  if (!target) co_return;
  Log(target->Object().name + " found.");
  // A highlight needs just an area, so the target doesn't have to belong to a button.
  co_await HighlightDialogue(Ref<SceneObject>(&target->Object()), std::move(messages), overrideDuration);
}
Routine UIGuidance::HighlightDialogue(Ref<SceneObject> area, Messages messages,
                                      std::optional<float> overrideDuration) {
  if (!area) co_return;
  HideAllGuide();
  co_await uiHighlightDialogue->StartRectGuide(area, std::move(messages), overrideDuration);
}

}  // namespace Viza
