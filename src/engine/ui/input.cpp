#include "engine/ui/input.h"

#include <algorithm>
#include <utility>

#include "engine/clock.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text_field.h"
#include "engine/world.h"

namespace Engine {

static PerWorld<Input> s_next, s_frame, s_step;

Input& NextInput() { return s_next; }
const Input& CurrentInput() { return World::Current().GetClock().InStep() ? *s_step : *s_frame; }

void DispatchInput() {
  *s_frame = *s_next;
  s_next->ClearEvents();
  s_next->EndWaiting();
  DispatchPointers();
  TextField::DispatchTyping();
  s_step->Append(*s_frame);
}
void EndStepInput() { s_step->ClearEvents(); }
void ConsumeEscape() { s_frame->escapeReleased = false; }

bool Input::TouchBegan() const {
  if (std::any_of(touches.begin(), touches.end(), [](const Touch& touch) { return touch.began; }))
    return true;
  return !hasTouch && primaryDown;
}

static auto Find(std::vector<Touch>& touches, std::int64_t finger) {
  return std::find_if(touches.begin(), touches.end(),
                      [=](const Touch& touch) { return touch.finger == finger && !touch.lifted; });
}

void Input::FingerDown(std::int64_t finger, Vec2 at) {
  hasTouch = true;
  if ((!multiTouch && !touches.empty()) || Find(touches, finger) != touches.end()) return;
  auto place = touches.begin();
  int index = 0;
  for (; place != touches.end() && place->index == index; ++place) ++index;
  touches.insert(place, {.index = index, .position = at, .began = true, .finger = finger});
}
void Input::FingerMove(std::int64_t finger, Vec2 to) {
  if (const auto touch = Find(touches, finger); touch != touches.end()) touch->position = to;
}
void Input::FingerUp(std::int64_t finger) {
  const auto touch = Find(touches, finger);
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
  if (touches.empty()) hasTouch = false;
  MouseMove(at);
  primaryDown = primaryHeld = true;
}
void Input::MouseUp(Vec2 at) {
  MouseMove(at);
  primaryUp = primaryUp || primaryHeld;
  primaryHeld = false;
}
void Input::CheckMouse(bool isHeld, Vec2 at, bool isOurs) {
  missedRelease = missedRelease || (primaryHeld && !isHeld);
  if (!missedRelease) return;
  if (primaryHeld && !isHeld) MouseUp(at);
  if (!primaryHeld && isHeld && isOurs) MouseDown(at);
}

void Input::Add(Typing next) {
  const bool isComposed = next.kind == Typing::Composing || next.kind == Typing::Composed;
  // A waiting Enter has only finished this text
  if (isComposed && !(next.text.empty() && composing.empty()))
    for (Typing& key : waiting) key.clicks = false;
  if (isComposed) composing = next.kind == Typing::Composing ? next.text : "";
  const bool waits = !isComposed && !(composing.empty() && waiting.empty());
  (waits ? waiting : typing).push_back(std::move(next));
}
void Input::EndWaiting() {
  if (composing.empty()) typing = std::exchange(waiting, {});
}
void Input::ForgetComposing() {
  composing.clear();
  waiting.clear();
  std::erase_if(typing, [](const Typing& next) {
    return next.kind == Typing::Composing || next.kind == Typing::Composed;
  });
}

void Input::ClearEvents() {
  std::erase_if(touches, [](const Touch& touch) { return touch.lifted; });
  for (Touch& touch : touches) touch.began = false;
  primaryDown = primaryUp = escapeReleased = false;
  wheel = 0;
  typing.clear();
}

void Input::Append(const Input& later) {
  Input both = later;
  for (const Touch& touch : touches) {
    if (!touch.began) continue;
    if (const auto same = Find(both.touches, touch.finger); same != both.touches.end()) {
      same->began = true;
    } else {
      both.touches.push_back(touch);
      both.touches.back().lifted = true;
    }
  }
  std::stable_sort(both.touches.begin(), both.touches.end(),
                   [](const Touch& a, const Touch& b) { return a.index < b.index; });
  both.primaryDown |= primaryDown;
  both.primaryUp |= primaryUp;
  both.escapeReleased |= escapeReleased;
  both.wheel += wheel;
  both.typing.insert(both.typing.begin(), typing.begin(), typing.end());
  *this = std::move(both);
}

}  // namespace Engine
