#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/geometry.h"

struct SDL_Window;
union SDL_Event;

namespace Engine {

/// A finger on the screen.
struct Touch {
  int index = 0;  // the lowest free number when the finger came down
  Vec2 position;
  bool began = false;
  std::int64_t finger = 0;  // the ID that SDL gives the finger
  bool lifted = false;      // the finger has already left, and is still reported once
};

/// Input for a text field: typed or pasted text, text that an input method is composing or has finished, or
/// an editing key.
struct TypingEvent {
  enum Kind {
    Text,
    PastedAtMouse,  // into the field under the mouse
    Composing,
    Composed,
    Backspace,
    Delete,
    Left,
    Right,
    Home,
    End,
    SelectAll,
    Copy,
    Enter  // the Enter key
  } kind = Text;
  std::string text;
  int caret = -1;  // position in the composed text, in characters; -1: at its end
  /// Whether Enter may click a button. False if the player holds the key, or has only used it to finish the
  /// input method's text.
  bool canClickButton = true;
};

/// The input of fingers, mouse and keys since the previous frame. Positions are window pixels from the lower
/// left.
///
/// A plain value: the window fills it from its events, tests fill it by hand.
struct Input {
  std::vector<Touch> touches;  // sorted by index
  bool usesTouch = false;      // whether the player uses fingers instead of the mouse
  bool multiTouch = true;      // false: only the first finger counts

  bool hasMouse = false;
  Vec2 mouse;
  bool primaryPressed = false, primaryHeld = false, primaryReleased = false;
  bool missedRelease = false;  // the window got no event for a release, and won't get one for the next press
  float wheel = 0;             // in notches; up is positive

  bool escapeReleased = false;
  std::vector<TypingEvent> typing;
  std::string compositionText;           // text that the input method hasn't finished
  std::vector<TypingEvent> delayedKeys;  // keys that are held back until the composed text has arrived
  // When the first key in `delayedKeys` was pressed, in SDL_GetTicks() time.
  std::uint32_t firstDelayedKeyAt = 0;
  bool isKeyTextExpected = false;  // the last event was a key press, and its text may come next

  /// Whether a finger or the mouse button was pressed since the previous frame.
  bool HasTouchBegan() const;
  /// Whether a finger or the mouse button is down.
  bool IsTouched() const { return usesTouch ? !touches.empty() : primaryHeld; }

  void FingerDown(std::int64_t finger, Vec2 at);
  void FingerMove(std::int64_t finger, Vec2 to);
  void FingerUp(std::int64_t finger);
  void MouseMove(Vec2 to);
  void MouseDown(Vec2 at);
  void MouseUp(Vec2 at);
  /// Corrects the mouse button after a missed release. `isHeld` is the button's real state, and `at` the
  /// mouse's position. If `isForThisWindow` is false, a press is meant for another window.
  void CorrectMouseButton(bool isHeld, Vec2 at, bool isForThisWindow);
  void TypeText(std::string text) { AddTyping({TypingEvent::Text, std::move(text)}); }
  void PressKey(TypingEvent::Kind key) { AddTyping({key, {}}); }
  /// Adds keyboard input. Keys pressed while an input method is composing are held back until one frame after
  /// it has finished, when all of its text has arrived. Otherwise, the key that finishes the text, such as an
  /// arrow key, would be processed before the text.
  void AddTyping(TypingEvent next);
  void DeliverDelayedKeys();
  /// Discards the input method's text, and the keys that are held back.
  void DiscardComposition();

  /// Removes the events, such as presses and typed text. Keeps the current state, such as the fingers that
  /// are still down.
  void ClearEvents();
};

/// The input of the next frame, to which the window's events are added. Tests can add to it, too.
Input& NextInput();
/// The input of this frame. Fixed steps shouldn't use it, because some frames have no step, and others
/// several.
const Input& CurrentInput();

/// Call this when the Escape or back key has closed something. The rest of the frame then ignores the key's
/// release.
void ConsumeEscape();

/// Adds an event of the window to the input.
void AddEventToInput(const SDL_Event& event, Input& input);
/// Corrects the state of the mouse button if its release was missed. That happens if another window comes to
/// the front while the button is held.
void CorrectMouseButton(SDL_Window* window);
/// Copies the text to the clipboard.
void CopyToClipboard(const std::string& text);
/// Opens the device's keyboard while a text field is edited, and keeps it from covering the field. When
/// another field is edited, discards text that the input method sends late for the previous one.
void UpdateTextInput();

/// Begins the input of a new frame and calls the handlers for it. Called by World::RunFrame().
void DispatchInput();

}  // namespace Engine
