/*
 * Plays the visible part of a guide's step: messages that advance by taps, and frames that move to
 * a target and follow it. The routines run frame by frame and wait for flags, which are set by a
 * tap, a press of the button or the loss of the target. Targets can vanish during any wait, so
 * they are checked again before they are used. The combined views start the simpler ones and place
 * the text where it leaves the target free, as far as the canvas has room.
 */
#include "lobby/guidance/guide_views.h"

#include <algorithm>

#include "core/sound/play_sound.h"
#include "engine/clock.h"
#include "engine/draw/canvas.h"
#include "engine/log.h"
#include "tutorial/forms.h"

namespace Viza {

REGISTER_COMPONENT(DialogueGuide);
REGISTER_COMPONENT(FocusGuide);
REGISTER_COMPONENT(FocusDialogueGuide);
REGISTER_COMPONENT(HighlightGuide);
REGISTER_COMPONENT(HighlightDialogueGuide);

static double GameTime() { return World::Current().GetClock().GameTime(); }

// Turns the fractions of a FocusRect's position into canvas units. Its size is already in these
// units.
static Vec2 CanvasSizeAt(const SceneObject& object) { return Canvas::Of(object)->Object().Size(); }

constexpr float kFingerLength = 190;  // approximate length of the hand

/// Whether the hand must point down, because there isn't enough space for it below the target.
static bool MustFingerPointDown(const SceneObject& target, const SceneObject& view) {
  const FocusRect focus = GuidanceHelper::GetFocusRect(target);
  // Compares the target's lower edge with half the hand's length, 95. On a canvas 1000 high, a
  // target at 0.1 with a height of 60 has its lower edge at 70, so the hand points down.
  return focus.ViewportPosition.y * CanvasSizeAt(view).y - focus.SizeDelta.y / 2 < kFingerLength / 2;
}

/// Returns Quori's position above or below the target, on the side with more space. It is a fraction of the
/// canvas size.
static Vec2 FindDialogueViewportPosition(const SceneObject& target, const SceneObject& view, bool hasFinger) {
  constexpr float kHalfDialogueHeight = 200, kGap = 50;
  const float height = CanvasSizeAt(view).y;
  const FocusRect focus = GuidanceHelper::GetFocusRect(target);
  const float centre = focus.ViewportPosition.y * height;
  const float fingerHeightAbove = hasFinger && MustFingerPointDown(target, view) ? kFingerLength / 2 : 0;
  const float fingerHeightBelow = hasFinger ? kFingerLength : 0;
  const float distanceFromCentre = focus.SizeDelta.y / 2 + kGap + kHalfDialogueHeight;
  // On a canvas 1000 high, a target at 0.3 with a height of 100 has its centre at 300. The
  // distance is 50 + 50 + 200 = 300, so the dialogue is placed at 600, or 0.6. For a target at 0.7
  // with a finger, it is 700 - 300 - 190 = 210, or 0.21.
  const float y = centre < height / 2 ? centre + distanceFromCentre + fingerHeightAbove
                                      : centre - distanceFromCentre - fingerHeightBelow;
  // Keeps the whole dialogue on the canvas, even if it then overlaps a large target. The canvas
  // must be at least 400 high, because std::clamp needs a lower bound that isn't above the upper
  // one.
  return {0.5f, std::clamp(y, kHalfDialogueHeight, height - kHalfDialogueHeight) / height};
}

// ---- Dialogues

Routine DialogueGuide::StartGuide(Messages messageGetters) {
  // Must be reset before SetMessage, which sets it again at once if the list is empty. The routine
  // then ends without waiting for a tap.
  _readAllMessages = false;
  _messageGetters = std::move(messageGetters);
  Show();
  SetMessage(0);
  PlaySound("PopupCloseButton");
  co_await Until{[this] { return _readAllMessages; }};
}

// An index past the last message ends the dialogue. With two messages, the second accepted tap
// gives index 2 and sets the flag.
void DialogueGuide::SetMessage(std::size_t index) {
  _messageIndex = index;
  if (index >= _messageGetters.size()) {
    _readAllMessages = true;
    return;
  }
  // Passes on the position last set by MoveTo, so a new message appears where the previous one
  // was.
  form->Show(_messageGetters[index](), touchGuideStartTime, true, _viewportPosition);
}

void DialogueGuide::MoveTo(Vec2 viewportPosition) {
  _viewportPosition = viewportPosition;
  form->MoveTo(_viewportPosition);
}

void DialogueGuide::OnTapped(PointerEvent&) {
  // The view stays visible after the last message, so taps can still arrive then and must not
  // advance the index.
  if (_readAllMessages || !form->IsTouchIconShown()) return;
  PlaySound("PopupCloseButton");
  SetMessage(_messageIndex + 1);
}

// ---- Frames around targets

Vec2 GuideFrame::CanvasSize() const { return CanvasSizeAt(Object()); }

// The frame is centred on the target from the start, and just its size changes. From 1000 to 200,
// a progress of 0.5 gives 600 plus the margin. At 1 the start size cancels out.
void GuideFrame::PlaceAround(const SceneObject& target, Vec2 startSize, float progress) {
  const FocusRect focus = GuidanceHelper::GetFocusRect(target);
  Object().GetOrAddRect().position = focus.ViewportPosition * CanvasSize();
  Object().SetSize(startSize + (focus.SizeDelta - startSize) * progress + margin);
}

/// Whether the button can't be pressed any more. The guide must not wait for it then.
static bool IsUnavailable(const Ref<Button>& button) {
  return !button || !button->Object().IsActiveInScene() || !button->IsInteractable();
}

Routine FocusGuide::StartButtonGuide(Ref<Button> button, GuideFingerAnchor fingerAnchor) {
  finger->SetActive(false);
  Show();
  block->SetActive(true);
  const Vec2 start = CanvasSize();
  // The button is checked before each use, because it can vanish during the wait for the next
  // frame.
  for (const double begin = GameTime(); !IsUnavailable(button) && GameTime() - begin < duration;
       co_await NextFrame{})
    PlaceAround(button->Object(), start, curve((GameTime() - begin) / duration));
  block->SetActive(false);

  // Reset before the listener is added, or the press that ended the previous guide would end this
  // one too. Presses during the shrinking don't count, because the listener is added afterwards.
  _done = false;
  if (!IsUnavailable(button)) button->onClick.Add(this, &FocusGuide::CheckOnClicked);
  finger->SetActive(true);
  SetFingerAnchor(fingerAnchor);
  if (!IsUnavailable(button)) finger->rotation = MustFingerPointDown(button->Object(), Object()) ? 180 : 0;
  // The frame follows the button, which may move.
  for (; !_done && !IsUnavailable(button); co_await NextFrame{}) PlaceAround(button->Object(), {}, 1);
  // Checks for null instead of IsUnavailable, because a disabled or hidden button still has the
  // listener and must lose it.
  if (button) button->onClick.Remove(this, &FocusGuide::CheckOnClicked);
  finger->SetActive(false);
}

void FocusGuide::CheckOnClicked() {
  _done = true;
  Log("Check OnClicked");
}

void FocusGuide::SetFingerAnchor(GuideFingerAnchor fingerAnchor) {
  const bool isInMiddle = fingerAnchor == GuideFingerAnchor::CenterCenter;
  Rect& rect = finger->GetOrAddRect();
  // Both anchors are the same point, at the middle or the lower edge of the parent. At the lower
  // edge, a finger 190 high is moved up by 95.
  rect.anchorMin = rect.anchorMax = {0.5f, isInMiddle ? 0.5f : 0};
  rect.position = {0, isInMiddle ? 0 : finger->Size().y / 2};
}

Routine FocusDialogueGuide::StartButtonGuide(MessageGetter message, Ref<Button> button,
                                             GuideFingerAnchor fingerAnchor) {
  // Returns before Show, so no text appears for a button that can't be pressed.
  if (IsUnavailable(button)) co_return;
  PlaySound("PopupCloseButton");
  Show();
  textBox->SetMood(GuideMood::Point);
  // The text is placed once, while the frame goes on following the button. `true` reserves room
  // for the finger.
  textBox->Show(message(), 0, false, FindDialogueViewportPosition(button->Object(), Object(), true));
  co_await focusGuide->StartButtonGuide(button, fingerAnchor);
  PlaySound("PopupCloseButton");
}

Routine HighlightGuide::Play(Ref<SceneObject> area, std::optional<float> overrideDuration) {
  const float length = overrideDuration.value_or(duration);
  // With a length of 0 the body doesn't run, so there is no division by zero.
  for (const double begin = GameTime(); area && GameTime() - begin < length; co_await NextFrame{})
    PlaceAround(*area, {}, curve((GameTime() - begin) / length));
  // The loop stops before it has drawn a progress of 1, so this sets the final size.
  if (area) MoveToArea(*area);
}

Routine HighlightDialogueGuide::StartRectGuide(Ref<SceneObject> area, Messages messages,
                                               std::optional<float> overrideDuration) {
  // The dialogue may still be active from its last use and would otherwise appear while the frame
  // opens.
  dialogue->Hide();
  Show();
  co_await highlight->Play(area, overrideDuration);
  if (!area || !area->IsActiveInScene()) co_return;
  // Runs beside the dialogue, which would otherwise stay in place when the area moves. It has to
  // be stopped once the messages are read, because it ends by itself just when the area
  // disappears.
  StartRoutine(FollowArea(area), m_following);
  co_await dialogue->StartGuide(std::move(messages));
  m_following.Stop();
}

/// Keeps the frame around the area, and the dialogue above or below it, while the area moves with a page or a
/// list. Ends the dialogue when the area disappears.
Routine HighlightDialogueGuide::FollowArea(Ref<SceneObject> area) {
  for (; area && area->IsActiveInScene(); co_await NextFrame{}) {
    highlight->MoveToArea(*area);
    dialogue->MoveTo(FindDialogueViewportPosition(*area, Object(), false));
  }
  // Sets the flag that DialogueGuide::StartGuide waits for, so StartRectGuide can finish without
  // further taps.
  dialogue->EndDialogue();
}

}  // namespace Viza
