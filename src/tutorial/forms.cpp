#include "tutorial/forms.h"

#include <algorithm>
#include <cctype>
#include <limits>

#include "engine/clock.h"
#include "engine/draw/canvas.h"

namespace Viza {

REGISTER_COMPONENT(DialogueForm);
REGISTER_COMPONENT(HighlightForm);
REGISTER_COMPONENT(HighlightCircle);
REGISTER_COMPONENT(EffectForm);
REGISTER_COMPONENT(DragAndDropForm);

static double Now() { return World::Current().GetClock().GameTime(); }

static Vec2 CanvasSizeAt(const SceneObject& object) { return Canvas::Of(object)->Object().Size(); }
static void PlaceAt(SceneObject& object, Vec2 viewportPosition) {
  object.GetOrAddRect().position = viewportPosition * CanvasSizeAt(object);
}

// ---- Dialogue

void DialogueForm::Show(std::string_view text, float fxAppearTime, bool showTouchIcon,
                        Vec2 viewportPosition) {
  _isDisappearing = false;
  _animator->ResetTrigger("Disappear");  // may still be set if the next text follows at once
  if (Object().IsSelfActive()) {
    _animator->SetTrigger("Appear");
  } else {
    Object().SetActive(true);
  }
  textLabel->text = text;
  MoveTo(viewportPosition);
  fxTouch->SetActive(false);
  SetFxAppearTime(fxAppearTime);
  _showTouchIcon = showTouchIcon;
}

void DialogueForm::SetFxAppearTime(float fxAppearTime) { _fxAppearTime = Now() + fxAppearTime; }

void DialogueForm::MoveTo(Vec2 viewportPosition) {
  _viewportPosition = viewportPosition;
  PlaceAt(Object(), _viewportPosition);
}

void DialogueForm::SetMood(GuideMood mood) {
  std::string look(NameOf(mood));
  look.front() = static_cast<char>(std::tolower(look.front()));
  quori->sprite = "guide/quori_" + look;
}

void DialogueForm::PlayDisappear() {
  _isDisappearing = true;
  _animator->SetTrigger("Disappear");
}
void DialogueForm::Hide() {
  if (_isDisappearing) Object().SetActive(false);
}

void DialogueForm::OnFrame() {
  PlaceAt(Object(), _viewportPosition);  // the window may have been resized
  fxTouch->SetActive(_showTouchIcon && Now() >= _fxAppearTime);
}

// ---- Highlight

void HighlightForm::OnCreated() { _startDiameter = 1.5f * CanvasSizeAt(Object()).y; }

void HighlightForm::ShowWithText(Vec2 viewportPosition, float diameter, std::string_view text) {
  Object().SetActive(true);
  _diameter = diameter;
  SetAnchoredPosition(viewportPosition);
  textLabel->text = text;
  textLabel->SetEnabled(false);
  _startTime = Now();
  _endTime = std::numeric_limits<double>::max();
}

/// Places the highlight. Keeps its text within the left and right edges of the screen.
void HighlightForm::SetAnchoredPosition(Vec2 viewportPosition) {
  PlaceAt(Object(), viewportPosition);
  const float x = Object().GetOrAddRect().position.x, half = textLabel->Object().Size().x / 2;
  const float rightmost = CanvasSizeAt(Object()).x - half;
  textLabel->Object().GetOrAddRect().position.x = std::clamp(x, half, std::max(half, rightmost)) - x;
}

void HighlightForm::OnFrame() {
  const double now = Now(), since = std::min(now - _startTime, _endTime - now);
  if (since >= fxTime) {
    textLabel->SetEnabled(true);
    return SetDiameter(_diameter);
  }
  SetDiameter(_startDiameter + curve(since / fxTime) * (_diameter - _startDiameter));
  if (now >= _endTime) Object().SetActive(false);
}

void HighlightForm::Hide() {
  if (!Object().IsSelfActive()) return;
  _endTime = Now() + fxTime;
  textLabel->text = "";
}

void HighlightCircle::SetDiameter(float diameter) {
  for (const auto& part : {circle, ring}) part->SetSize({diameter, diameter});
}

// ---- Effects and gestures

void EffectForm::Show(GuideEffectTypes type, Vec2 viewportPosition, float diameter) {
  Hide();
  SceneObject& shown = type == GuideEffectTypes::Finger  ? *fxFinger
                       : type == GuideEffectTypes::Touch ? *fxTouch
                                                         : fxHighlightCircle->Object();
  shown.SetActive(true);
  PlaceAt(shown, viewportPosition);
  constexpr float kMaxHeightForHandAbove = 235;  // below this height, the hand points from above
  fxFinger->scale.y = fxFinger->GetOrAddRect().position.y < kMaxHeightForHandAbove ? -1 : 1;
  if (type == GuideEffectTypes::HighlightCircle) SetHighlightCircleDiameter(diameter);
}
void EffectForm::Hide() {
  fxFinger->SetActive(false);
  fxTouch->SetActive(false);
  fxHighlightCircle->Object().SetActive(false);
}

void DragAndDropForm::Show(Vec2 startViewportPosition, Vec2 endViewportPosition, float dragging,
                           bool isLoop) {
  draggingTime = dragging;
  SetVisible(true);
  ShowTrail(startViewportPosition, endViewportPosition);
  StartRoutine(PlayGesture(startViewportPosition, endViewportPosition, isLoop), _gestureRoutine);
}
void DragAndDropForm::Hide() {
  StopRoutine();
  SetVisible(false);
}
void DragAndDropForm::SetVisible(bool shown) {
  fingerTransform->SetActive(shown);
  trailRoot->SetActive(shown);
}

void DragAndDropForm::ShowTrail(Vec2 start, Vec2 end) {
  PlaceAt(*endLights.front(), start);
  PlaceAt(*endLights.back(), end);
  const float count = static_cast<float>(trail.size()) + 1;
  for (std::size_t i = 0; i < trail.size(); ++i)
    PlaceAt(*trail[i], start + (end - start) * (static_cast<float>(i + 1) / count));
}

Routine DragAndDropForm::PlayGesture(Vec2 start, Vec2 end, bool isLoop) {
  do {
    co_await PlayGestureOnce(start, end);
  } while (isLoop);
  SetVisible(false);
}

Routine DragAndDropForm::PlayGestureOnce(Vec2 start, Vec2 end) {
  constexpr float kHoldSeconds = 0.2f;  // seconds between the arrival and the release
  _fingerAnimator->SetTrigger("Press");
  PlaceAt(*fingerTransform, start);
  _fingerFadeGroup->alpha = 1;
  co_await Seconds{pressTime};

  for (const double begin = Now(); Now() - begin < draggingTime; co_await NextFrame{})
    PlaceAt(*fingerTransform, start + (end - start) * draggingCurve((Now() - begin) / draggingTime));
  PlaceAt(*fingerTransform, end);

  co_await Seconds{kHoldSeconds};
  _fingerAnimator->SetTrigger("Release");
  for (const double begin = Now(); Now() - begin < releaseTime; co_await NextFrame{})
    _fingerFadeGroup->alpha = 1 - draggingCurve((Now() - begin) / releaseTime);
}

}  // namespace Viza
