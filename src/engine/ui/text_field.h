#pragma once
#include "engine/draw/label.h"
#include "engine/ui/control.h"

namespace Engine {

struct TypingEvent;

/// Whether the field is being edited, or how editing ended.
enum class EditState { NotStarted, Editing, Done, Canceled, LostFocus };
DESCRIBE_ENUM(EditState, NotStarted, Editing, Done, Canceled, LostFocus)

/// A text without line breaks that the player types. A label inside the field displays it, in several lines
/// if the label's `wrap` is set. If there is no label, the field creates one.
class TextField : public Control, public ITapped {
 public:
  LabelText placeholder;
  int limit = 0;                  // in characters; 0: no limit
  bool selectsAllOnEdit = false;  // selects the text when editing begins, so that typing replaces it
  Event<const std::string&> onChanged, onEndEdit;

  const std::string& Text() const { return text; }
  int Length() const;  // in characters
  /// Raises `onChanged` if the text changes.
  void SetText(std::string_view newText);
  void SetSilently(std::string_view newText);

  void SelectAll();

  /// Begins to edit this field, which opens the keyboard.
  void BeginEdit();
  void EndEdit(EditState endState = EditState::Done);
  EditState GetEditState() const { return m_editState; }

  /// The field that is being edited, or null.
  static TextField* EditedField();
  static void DispatchTyping();  // called by DispatchInput()

  void OnCreated() override;
  void OnTapped(PointerEvent&) override;
  void OnDisabled() override;
  void Draw(Painter& painter) override;

 private:
  struct LabelGeometry;
  void MoveCaretTo(Vec2 position);
  void HandleTyping(const TypingEvent& typing);
  void Replace(std::size_t from, std::size_t to, std::string_view replacement);
  void ShowText();
  float AvailableWidth() const;
  std::string UpdateVisiblePart(const std::string& whole);

  std::string text;                    // without m_, as templates can set it
  std::string m_compositionText;       // text that the input method hasn't finished
  std::size_t m_compositionCaret = 0;  // position of the caret in m_compositionText, in bytes
  std::size_t m_caret = 0;             // position of the caret in `text`, in bytes
  bool m_isTextSelected = false;       // the whole text is selected
  std::size_t m_visibleStart = 0;      // where the visible part begins, in bytes
  float m_lastAvailableWidth = 0;      // the width for which m_visibleStart was calculated
  double m_blinkStartedAt = 0;         // start of the caret's blinking; each change restarts it
  EditState m_editState = EditState::NotStarted;
  Ref<Label> m_label;
  COMPONENT(TextField, Control, placeholder, limit, selectsAllOnEdit, onChanged, onEndEdit, text)
};

}  // namespace Engine
