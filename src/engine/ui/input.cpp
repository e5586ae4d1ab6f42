#include "engine/ui/input.h"

#include <algorithm>
#include <utility>

#include "engine/ui/pointer.h"
#include "engine/ui/text_field.h"
#include "engine/world.h"

namespace Engine {

static PerWorld<Input> s_nextInput, s_frameInput;

Input& NextInput() { return s_nextInput; }
const Input& CurrentInput() { return s_frameInput; }

void DispatchInput() {
  *s_frameInput = *s_nextInput;
  s_nextInput->ClearEvents();
  s_nextInput->DeliverDelayedKeys();
  DispatchPointers();
  TextField::DispatchTyping();
}
void ConsumeEscape() { s_frameInput->escapeReleased = false; }

bool Input::HasTouchBegan() const {
  if (std::any_of(touches.begin(), touches.end(), [](const Touch& touch) { return touch.began; }))
    return true;
  return !usesTouch && primaryPressed;
}

static auto FindTouch(std::vector<Touch>& touches, std::int64_t finger) {
  return std::find_if(touches.begin(), touches.end(),
                      [=](const Touch& touch) { return touch.finger == finger && !touch.lifted; });
}

void Input::FingerDown(std::int64_t finger, Vec2 at) {
  usesTouch = true;
  if ((!multiTouch && !touches.empty()) || FindTouch(touches, finger) != touches.end()) return;
  auto insertAt = touches.begin();
  int index = 0;
  for (; insertAt != touches.end() && insertAt->index == index; ++insertAt) ++index;
  touches.insert(insertAt, {.index = index, .position = at, .began = true, .finger = finger});
}
void Input::FingerMove(std::int64_t finger, Vec2 to) {
  if (const auto touch = FindTouch(touches, finger); touch != touches.end()) touch->position = to;
}
void Input::FingerUp(std::int64_t finger) {
  const auto touch = FindTouch(touches, finger);
  if (touch == touches.end()) return;
  if (touch->began) {
    touch->lifted = true;
  } else {
    touches.erase(touch);
  }
}

void Input::MouseMove(Vec2 to) {
  hasMouse = true;
  mouse = to;
}
void Input::MouseDown(Vec2 at) {
  if (touches.empty()) usesTouch = false;
  MouseMove(at);
  primaryPressed = primaryHeld = true;
}
void Input::MouseUp(Vec2 at) {
  MouseMove(at);
  primaryReleased = primaryReleased || primaryHeld;
  primaryHeld = false;
}
void Input::CorrectMouseButton(bool isHeld, Vec2 at, bool isForThisWindow) {
  missedRelease = missedRelease || (primaryHeld && !isHeld);
  if (!missedRelease) return;
  if (primaryHeld && !isHeld) MouseUp(at);
  if (!primaryHeld && isHeld && isForThisWindow) MouseDown(at);
}

void Input::AddTyping(TypingEvent next) {
  const bool isFromInputMethod = next.kind == TypingEvent::Composing || next.kind == TypingEvent::Composed;
  // A waiting Enter has only finished this text
  if (isFromInputMethod && !(next.text.empty() && compositionText.empty()))
    for (TypingEvent& key : delayedKeys) key.canClickButton = false;
  if (isFromInputMethod) compositionText = next.kind == TypingEvent::Composing ? next.text : "";
  const bool waits = !isFromInputMethod && !(compositionText.empty() && delayedKeys.empty());
  (waits ? delayedKeys : typing).push_back(std::move(next));
}
void Input::DeliverDelayedKeys() {
  if (compositionText.empty()) typing = std::exchange(delayedKeys, {});
}
void Input::DiscardComposition() {
  compositionText.clear();
  delayedKeys.clear();
  std::erase_if(typing, [](const TypingEvent& next) {
    return next.kind == TypingEvent::Composing || next.kind == TypingEvent::Composed;
  });
}

void Input::ClearEvents() {
  std::erase_if(touches, [](const Touch& touch) { return touch.lifted; });
  for (Touch& touch : touches) touch.began = false;
  primaryPressed = primaryReleased = escapeReleased = false;
  wheel = 0;
  typing.clear();
}

}  // namespace Engine
