#include "tutorial/forms.h"

#include "engine/clock.h"
#include "engine/draw/canvas.h"

namespace Viza {

REGISTER_COMPONENT(DialogueForm);
REGISTER_COMPONENT(HighlightForm);
REGISTER_COMPONENT(EffectForm);
REGISTER_COMPONENT(DragAndDropForm);

static float Now() { return World::Current().GetClock().GameTime(); }

/// What is placed so is anchored at the canvas's lower left.
static void PlaceAt(SceneObject& object, Vec2 viewportPosition) {
  object.GetRect().position = viewportPosition * Canvas::Of(object)->Object().Size();
}

// ---- Words

void DialogueForm::Show(std::string_view text, float fxAppearTime, bool showTouchIcon,
                        Vec2 viewportPosition) {
  Object().SetActive(true);
  textLabel->text = text;
  PlaceAt(Object(), viewportPosition);
  fxTouch->SetActive(false);
  _fxAppearTime = Now() + fxAppearTime;
  _showTouchIcon = showTouchIcon;
}
void DialogueForm::OnFrame() { fxTouch->SetActive(_showTouchIcon && Now() >= _fxAppearTime); }

void HighlightForm::ShowWithText(Vec2 viewportPosition, float diameter, std::string_view text) {
  Object().SetActive(true);
  PlaceAt(Object(), viewportPosition);
  Object().SetSize({diameter, diameter});
  textLabel->text = text;
  const float width = Canvas::Of(Object())->Object().Size().x, half = textLabel->Object().Size().x / 2;
  const float x = Object().GetRect().position.x;  // near an edge the word moves inwards
  textLabel->Object().GetRect().position.x = std::clamp(x, half, width - half) - x;
}

// ---- Fingers

void EffectForm::Show(GuideEffectTypes type, Vec2 viewportPosition, float diameter) {
  Hide();
  SceneObject& shown = type == GuideEffectTypes::Finger  ? *fxFinger
                       : type == GuideEffectTypes::Touch ? *fxTouch
                                                         : *fxHighlightCircle;
  shown.SetActive(true);
  PlaceAt(shown, viewportPosition);
  if (type == GuideEffectTypes::HighlightCircle) shown.SetSize({diameter, diameter});
}
void EffectForm::Hide() {
  for (const auto& effect : {fxFinger, fxTouch, fxHighlightCircle}) effect->SetActive(false);
}

void DragAndDropForm::Show(Vec2 startViewportPosition, Vec2 endViewportPosition, float draggingTime) {
  Hide();
  fingerTransform->SetActive(true);
  Start(Gesture(startViewportPosition, endViewportPosition, draggingTime), _gestureRoutine);
}
void DragAndDropForm::Hide() {
  _gestureRoutine.Stop();
  fingerTransform->SetActive(false);
}

Routine DragAndDropForm::Gesture(Vec2 start, Vec2 end, float draggingTime) {
  constexpr float pressTime = 0.25f, releaseTime = 0.5f;
  for (;;) {
    PlaceAt(*fingerTransform, start);
    co_await Seconds{pressTime};
    for (const float begin = Now(); Now() - begin < draggingTime;) {
      PlaceAt(*fingerTransform, start + (end - start) * ((Now() - begin) / draggingTime));
      co_await NextFrame{};
    }
    PlaceAt(*fingerTransform, end);
    co_await Seconds{releaseTime};
  }
}

}  // namespace Viza
