#pragma once
#include "engine/draw/label.h"
#include "engine/ui/control.h"

namespace Engine {

struct Typing;

/// How typing goes, or how it ended: a phone's keyboard has the same states.
enum class KeyboardState { Closed, Visible, Done, Canceled, LostFocus };
DESCRIBE_ENUM(KeyboardState, Closed, Visible, Done, Canceled, LostFocus)

/// A text that the player types, without line ends. The label below it shows the text, in several lines if it
/// wraps them; the field makes one if there is none.
class TextField : public Control, public ITapped {
 public:
  LabelText placeholder;
  int limit = 0;            // in characters; 0: none
  bool selectsAll = false;  // whoever comes to type replaces what stands there
  Event<const std::string&> onChanged, onEndEdit;

  const std::string& Text() const { return text; }
  int Length() const;  // in characters
  /// Raises `onChanged` if it is a change.
  void SetText(std::string_view newText);
  void SetSilently(std::string_view newText);

  /// What is typed next takes the place of all of it.
  void SelectAll();

  /// Opens the keyboard for this field.
  void Edit();
  void EndEdit(KeyboardState how = KeyboardState::Done);
  KeyboardState Keyboard() const { return m_keyboard; }

  /// The field that is typed into, or none.
  static TextField* Edited();
  static void DispatchTyping();  // called with the frame's input

  void OnCreated() override;
  void OnTapped(PointerEvent&) override;
  void OnDisabled() override;
  void Draw(Painter& painter) override;

 private:
  struct Shown;
  void MoveCaretTo(Vec2 place);
  void Read(const Typing& typing);
  void Replace(std::size_t from, std::size_t to, std::string_view with);
  void ShowText();
  float Room() const;
  std::string PartInSight(const std::string& whole);

  std::string text;           // named as in templates
  std::string m_composing;    // not yet settled by the input method
  std::size_t m_inside = 0;   // the caret's place in that, in bytes
  std::size_t m_caret = 0;    // in bytes
  bool m_isSelected = false;  // all of it
  std::size_t m_first = 0;    // what is shown begins here
  float m_room = 0;           // it was chosen for this width
  double m_blinksSince = 0;   // the caret, which is there while somebody types
  KeyboardState m_keyboard = KeyboardState::Closed;
  Ref<Label> m_label;
  COMPONENT(TextField, Control, placeholder, limit, selectsAll, onChanged, onEndEdit, text)
};

}  // namespace Engine
