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
  int index = 0;  // the lowest that was free when it came down
  Vec2 position;
  bool began = false;
  std::int64_t finger = 0;  // the device's own name for it
  bool lifted = false;      // it came and went between two frames: seen once all the same
};

/// Something typed: text, what an input method composes and then has composed, or a key that edits.
struct Typing {
  enum Kind {
    Text,
    PastedHere,  // into the field that the mouse points at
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
    Done
  } kind = Text;
  std::string text;
  int caret = -1;  // in what is being composed, in characters; -1: at its end
};

/// What fingers, mouse and keys did since the frame before. Places are window pixels from the lower left.
///
/// A plain value: the window fills it from its events, a test by hand.
struct Input {
  std::vector<Touch> touches;  // the fingers that are down, by index
  bool hasTouch = false;       // fingers are in use; otherwise the mouse stands in for them
  bool multiTouch = true;      // false: only the first finger exists

  bool hasMouse = false;
  Vec2 mouse;
  bool primaryDown = false, primaryHeld = false, primaryUp = false;
  bool missedRelease = false;  // the events have not told of it, and will not tell of the next press
  float wheel = 0;             // notches, up is positive

  bool escapeReleased = false;
  std::vector<Typing> typing;
  std::string composing;           // not yet finished by the input method
  std::vector<Typing> waiting;     // typed since: it follows what is finished
  std::uint32_t waitingSince = 0;  // milliseconds
  bool keyTypes = false;           // the last event was a key whose text comes next

  /// A finger came down; on a device without touch, the mouse button did.
  bool TouchBegan() const;
  /// One is down.
  bool IsTouched() const { return hasTouch ? !touches.empty() : primaryHeld; }

  void FingerDown(std::int64_t finger, Vec2 at);
  void FingerMove(std::int64_t finger, Vec2 to);
  void FingerUp(std::int64_t finger);
  void MouseMove(Vec2 to);
  void MouseDown(Vec2 at);
  void MouseUp(Vec2 at);
  /// The events say that the button is held: corrects that by what it really is, and where. Without `isOurs`,
  /// a press is meant for another window.
  void CheckMouse(bool isHeld, Vec2 at, bool isOurs);
  void Type(std::string text) { Add({Typing::Text, std::move(text)}); }
  void Press(Typing::Kind key) { Add({key, {}}); }
  /// The key that ends a syllable comes before the syllable, and waits for it: until the frame after, as the
  /// text may come in several parts, and some input methods first say that they compose no more.
  void Add(Typing next);
  void EndWaiting();
  /// The input method has no more to say to this field.
  void ForgetComposing();

  /// A new span of time begins: only what is held stays.
  void Forget();
  /// The time after this one, so that both read as one span.
  void Append(const Input& later);
};

/// What the next frame will see: the place for the window's events, and for tests.
Input& NextInput();
/// What this frame sees. Inside a fixed step: everything since the step before, as not every frame has one.
const Input& CurrentInput();

/// The back key has closed something: nobody else hears of it.
void TakeEscape();

/// Adds an event of the window to the input.
void ReadEvent(const SDL_Event& event, Input& input);
/// A window that comes forward while the button is held here takes the mouse along, and its release.
void ServeMouse(SDL_Window* window);
/// For other programs to paste.
void CopyText(const std::string& text);
/// Opens the device's keyboard while a text field is typed into, and keeps it clear of the field.
void ServeKeyboard();

// Called by the frame: all input of a new one, with what follows from it, and the end of a fixed step.
void DispatchInput();
void EndStepInput();

}  // namespace Engine
