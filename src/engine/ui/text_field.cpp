/*
 * Lets the player edit one line of text, in at most one field at a time. DispatchTyping() passes
 * the frame's typing events to the edited field, where HandleTyping() turns them into caret moves
 * or calls of Replace(), which enforces the limit and raises `onChanged`. Unfinished input method
 * text is kept apart from `text` until it is committed. ShowText() must follow each change, since
 * it puts the part around the caret into the label. Drawing and taps measure that label text again
 * to convert between caret and screen positions. Offsets are in bytes and must stay at the start
 * of a UTF-8 character.
 */
#include "engine/ui/text_field.h"

#include <algorithm>
#include <cmath>

#include "engine/clock.h"
#include "engine/draw/camera.h"
#include "engine/draw/painter.h"
#include "engine/draw/text_layout.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "engine/ui/pointer.h"
#include "engine/unicode.h"
#include "engine/world.h"
#include "engine/world_ref.h"

namespace Engine {

REGISTER_COMPONENT(TextField);

// The field whose state is Editing. BeginEdit() sets it and EndEdit() clears it.
static WorldRef<TextField> s_editedField;
TextField* TextField::EditedField() { return s_editedField; }

/// Whether the byte continues a UTF-8 character.
static bool IsContinuationByte(char byte) { return (byte & 0xC0) == 0x80; }
// Returns the offset after the character at `at`, or the text's size at its end. For "é", which
// has two bytes, 0 becomes 2.
static std::size_t NextCharacter(std::string_view text, std::size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && IsContinuationByte(text[at])) ++at;
  return at;
}
// Returns the offset of the character before `at`, or 0 at the start.
static std::size_t PreviousCharacter(std::string_view text, std::size_t at) {
  if (at > 0) --at;
  while (at > 0 && IsContinuationByte(text[at])) --at;
  return at;
}

/// Returns the text on one line, cut after `limit` characters (0: no limit). Tabs and line breaks between
/// words become spaces.
static std::string ToSingleLine(std::string_view from, int limit) {
  constexpr std::string_view kBreaks = "\t\n\r";
  // If the text has nothing but breaks, the search returns npos, and adding 1 wraps to 0, which
  // leaves an empty text.
  from = from.substr(0, from.find_last_not_of(kBreaks) + 1);
  std::string result;
  int count = 0;
  for (std::size_t at = 0, next; at < from.size(); at = next) {
    next = NextCharacter(from, at);
    const bool isBreak = kBreaks.find(from[at]) != kBreaks.npos;
    const bool isControlCharacter = static_cast<unsigned char>(from[at]) < 0x20 || from[at] == 0x7F;
    // A break is dropped at the start and after a space, so "a\r\n\tb" becomes "a b". Skipped
    // characters don't count towards the limit.
    if (isBreak ? result.empty() || result.back() == ' ' : isControlCharacter) continue;
    if (limit > 0 && count++ >= limit) break;
    result += isBreak ? " " : from.substr(at, next - at);
  }
  return result;
}

// Counts the bytes that begin a character. An emoji made of several code points counts several
// times.
static int CountCharacters(std::string_view text) {
  return static_cast<int>(std::ranges::count_if(text, [](char byte) { return !IsContinuationByte(byte); }));
}
int TextField::Length() const { return CountCharacters(text); }

void TextField::SetSilently(std::string_view newText) {
  text = ToSingleLine(newText, limit);
  m_caret = text.size();
  m_isTextSelected = false;
  ShowText();
}
void TextField::SetText(std::string_view newText) {
  const std::string before = text;
  SetSilently(newText);
  // Handlers receive a copy, because they may change `text` themselves.
  if (text != before) onChanged.Raise(std::string(text));
}

void TextField::BeginEdit() {
  if (!IsInteractable() || !IsActiveAndEnabled()) return;
  // Another object may have been selected since, which would end the editing.
  if (m_editState == EditState::Editing) return Selection::Set(&Object());
  // Has to come before the next line, since EndEdit() clears s_editedField.
  if (TextField* other = EditedField()) other->EndEdit(EditState::LostFocus);
  s_editedField = Ref<TextField>(this);
  // Without the selection, the next DispatchTyping() would end the editing.
  Selection::Set(&Object());
  m_caret = text.size();
  m_editState = EditState::Editing;
  m_isTextSelected = selectsAllOnEdit;
  ShowText();
}

// The selection is always the whole text, with the caret at its end. The range from 0 to m_caret
// is therefore the selected text, which HandleTyping() relies on.
void TextField::SelectAll() {
  m_caret = text.size();
  m_isTextSelected = true;
  ShowText();
}

// Keeps the typed text whatever the end state is. The state is set first, so that handlers can
// read it and a nested call returns at once.
void TextField::EndEdit(EditState endState) {
  if (m_editState != EditState::Editing) return;
  m_editState = endState;
  m_isTextSelected = false;
  s_editedField = Ref<TextField>();
  m_compositionCaret = 0;
  // Inserts the text that the input method hasn't finished
  Replace(m_caret, m_caret, std::exchange(m_compositionText, {}));
  onEndEdit.Raise(std::string(text));
}

// Returns null if something that isn't part of a field is in front at this point.
static TextField* FieldAt(Vec2 screen) {
  const std::vector<SceneObject*> under = FindTouchTargets(screen);
  return under.empty() ? nullptr : under.front()->GetHereOrAbove<TextField>();
}

/// Returns the button that Enter clicks, or null. Like a tap, the key doesn't reach a button that something
/// else covers, such as another popup.
static Button* FindButtonForEnter() {
  std::vector<Button*> buttons;
  World::Current().GetStage().Root().CollectHereAndBelow(buttons);
  for (Button* button : buttons) {
    if (!button->takesEnter) continue;
    // Only the point at the button's own position is tested. The front-most object there must be
    // the button or belong to it.
    const std::vector<SceneObject*> under =
        FindTouchTargets(Camera::Main().WorldToScreen(button->Object().WorldPosition()));
    if (!under.empty() && under.front()->GetHereOrAbove<Button>() == button) return button;
  }
  return nullptr;
}

void TextField::DispatchTyping() {
  // Without typing, the rest is still needed while a field is edited, to notice a lost selection
  // or Escape.
  if (CurrentInput().typing.empty() && !*s_editedField) return;
  const Input input = CurrentInput();
  const auto isPasteAtMouse = [](const TypingEvent& typing) {
    return typing.kind == TypingEvent::PastedAtMouse;
  };
  // A paste at the mouse first begins the editing of the field under it. `field` is read
  // afterwards, so it is that field if BeginEdit() succeeded.
  TextField* pasteTarget = std::ranges::any_of(input.typing, isPasteAtMouse) ? FieldAt(input.mouse) : nullptr;
  if (pasteTarget) pasteTarget->BeginEdit();
  const Ref<TextField> field = *s_editedField;
  // Checked before the events are handled, so that they don't reach a field that has lost the
  // selection.
  if (field && (Selection::Current() != &field->Object() || !field->IsInteractable()))
    field->EndEdit(EditState::LostFocus);
  for (const TypingEvent& typing : input.typing) {
    // A button found for Enter takes the key from the field, even if this event can't click it.
    if (Button* button = typing.kind == TypingEvent::Enter ? FindButtonForEnter() : nullptr) {
      // An exception from a click handler is logged here, and the remaining events are still
      // handled.
      if (typing.canClickButton) CatchAndLog("Enter", [&] { button->Click(); });
    } else if (field && field->m_editState == EditState::Editing &&
               (!isPasteAtMouse(typing) || pasteTarget == field.Get())) {
      field->HandleTyping(typing);
    }
  }
  if (input.escapeReleased && field && field->m_editState == EditState::Editing) {
    // Consumed before EndEdit() runs the handlers.
    ConsumeEscape();
    field->EndEdit(EditState::Canceled);
  }
}

void TextField::HandleTyping(const TypingEvent& typing) {
  // Each event replaces the unfinished text. Composed text arrives again as an event of its own
  // and is inserted below.
  m_compositionText.clear();
  m_compositionCaret = 0;
  // An empty composition returns before the selection is cleared, so the text stays selected.
  if (typing.kind == TypingEvent::Composing && typing.text.empty()) return ShowText();
  const bool wasSelected = std::exchange(m_isTextSelected, false);
  switch (typing.kind) {
    case TypingEvent::Text:
    case TypingEvent::Composed:
    case TypingEvent::PastedAtMouse:
      return Replace(wasSelected ? 0 : m_caret, m_caret, typing.text);
    case TypingEvent::Backspace:
      // At the start of the text, the range is empty and Replace() changes nothing.
      return Replace(wasSelected ? 0 : PreviousCharacter(text, m_caret), m_caret, {});
    case TypingEvent::Delete:
      return Replace(wasSelected ? 0 : m_caret, NextCharacter(text, m_caret), {});
    case TypingEvent::SelectAll:
      return SelectAll();
    case TypingEvent::Copy:
      if (wasSelected) {
        CopyToClipboard(text);
        // Restores the selection that was cleared above.
        SelectAll();
      }
      return;
    case TypingEvent::Enter:
      return EndEdit(EditState::Done);
    case TypingEvent::Composing:
      // The unfinished text takes the place of the selected text, which is removed at once.
      if (wasSelected) Replace(0, m_caret, {});
      m_compositionText = typing.text;
      // `typing.caret` counts characters, and a negative value means the end. In "né", a caret of
      // 2 becomes byte offset 3.
      m_compositionCaret = typing.caret < 0 ? m_compositionText.size() : 0;
      for (int i = 0; i < typing.caret; ++i)
        m_compositionCaret = NextCharacter(m_compositionText, m_compositionCaret);
      break;
    case TypingEvent::Left:
    case TypingEvent::Right:
      // Left moves forwards in a text that begins right to left, and Right does so in others.
      if ((typing.kind == TypingEvent::Left) == BeginsRightToLeft(text)) {
        m_caret = NextCharacter(text, m_caret);
      } else {
        // If the text was selected, moving back goes to its start. Moving forwards leaves the
        // caret at the end, where it already is.
        m_caret = wasSelected ? 0 : PreviousCharacter(text, m_caret);
      }
      break;
    case TypingEvent::Home:
      m_caret = 0;
      break;
    case TypingEvent::End:
      m_caret = text.size();
      break;
  }
  ShowText();
}

/// Replaces a part of the text. If the result gets too long, the new part is cut instead of the end.
void TextField::Replace(std::size_t from, std::size_t to, std::string_view replacement) {
  const std::string front = text.substr(0, from), back = text.substr(to);
  // In characters: with a limit of 10, 4 in front and 3 behind, 3 characters of the new part fit.
  const int availableLength = limit - CountCharacters(front) - CountCharacters(back);
  // ToSingleLine() takes 0 as no limit, so a full field needs its own case. Without a limit, the
  // negative length becomes 0, which is what the call needs.
  const std::string middle =
      limit > 0 && availableLength <= 0 ? "" : ToSingleLine(replacement, std::max(availableLength, 0));
  const std::string before = std::exchange(text, front + middle + back), typed = text;
  const std::size_t caretBefore = std::exchange(m_caret, from + middle.size()), caret = m_caret;
  ShowText();
  // The caret may still have moved, for example when selected text is replaced by the same text.
  if (text == before) return;
  // `typed` is a copy, so it stays the same if a handler changes `text`.
  onChanged.Raise(typed);
  // Handlers may have corrected the text or restored it. The caret must stay where the player types.
  m_caret = text == before ? caretBefore : std::min(caret, text.size());
  while (m_caret < text.size() && IsContinuationByte(text[m_caret])) --m_caret;
  ShowText();
}

void TextField::OnCreated() {
  m_label = Object().GetHereOrBelow<Label>(true);
  if (!m_label) {
    SceneObject& line = Object().AddChild("Text");
    Rect& rect = line.GetOrAddRect();
    rect.anchorMin = {0, 0};
    rect.anchorMax = {1, 1};
    rect.SetMargins(36, 12, 36, 12);
    m_label = &line.Add<Label>();
    m_label->colour = Colour::FromBytes(0x3A, 0x24, 0x88);
    m_label->alignment = {0, 0.5f};
    m_label->wrap = false;
  }
  // Applies the limit and the removal of line breaks to the text that was set before.
  SetSilently(text);
}

// Uses the label's own settings, because the widths and caret positions measured here have to
// match what it shows.
static TextLayout LayOutLike(const Label& label, std::string text) {
  return LayOutText({.text = std::move(text),
                     .isRightToLeft = label.isRightToLeft,
                     .fontSize = label.fontSize,
                     .weight = label.weight,
                     .characterSpacing = label.characterSpacing,
                     .width = label.wrap ? label.Object().Size().x : 0,
                     .minFontScaleBeforeWordBreak = 1});
}

void TextField::ShowText() {
  // The text can be set before OnCreated() has found the label. OnCreated() shows it then.
  if (!m_label) return;
  // Restarts the blinking, so the caret is visible right after each change.
  m_blinkStartedAt = World::Current().GetClock().RealTime();
  const bool isEmpty = text.empty() && m_compositionText.empty() && m_editState != EditState::Editing;
  m_label->colour.a = isEmpty ? 0.5f : 1;
  if (isEmpty) {
    m_label->isRightToLeft = false;
    m_label->text = placeholder;
  } else {
    // The unfinished text is shown at the caret, but `text` doesn't contain it yet.
    const std::string whole = text.substr(0, m_caret) + m_compositionText + text.substr(m_caret);
    m_label->isRightToLeft = BeginsRightToLeft(whole);
    m_label->text = UpdateVisiblePart(whole);
  }
}

float TextField::AvailableWidth() const {
  return m_label->Object().Size().x - m_label->textMargins.left - m_label->textMargins.right;
}

/// Returns the visible part of a line that is longer than the field: around the caret or, if the field isn't
/// being edited, at the start of the text.
std::string TextField::UpdateVisiblePart(const std::string& whole) {
  m_lastAvailableWidth = AvailableWidth();
  // Until the label has a width, everything counts as fitting, so the loops below don't cut the
  // text.
  const auto fits = [&](std::size_t from, std::size_t to) {
    return m_label->wrap || m_lastAvailableWidth <= 0 ||
           LayOutLike(*m_label, whole.substr(from, to - from)).size.x <= m_lastAvailableWidth;
  };
  const std::size_t caret = m_editState == EditState::Editing ? m_caret + m_compositionCaret : 0;
  // Scrolls back if the caret is before the visible part. With room for 5 equal letters,
  // "abcdefgh" shows "defgh" while the caret is at the end. If the caret moves to 2, the start
  // becomes 2 and "cdefg" is visible.
  m_visibleStart = std::min(m_visibleStart, caret);
  while (IsContinuationByte(whole[m_visibleStart]))
    --m_visibleStart;  // m_visibleStart may come from a previous text
  while (!fits(m_visibleStart, caret)) m_visibleStart = NextCharacter(whole, m_visibleStart);
  // After a deletion or in a wider field, moves the start back as long as the whole rest fits, so
  // no room is wasted.
  while (m_visibleStart > 0 && fits(PreviousCharacter(whole, m_visibleStart), whole.size()))
    m_visibleStart = PreviousCharacter(whole, m_visibleStart);
  // Drops characters from the end, but none before the caret.
  std::size_t end = whole.size();
  while (end > caret && !fits(m_visibleStart, end)) end = PreviousCharacter(whole, end);
  return whole.substr(m_visibleStart, end - m_visibleStart);
}

/// The layout of the label's text, and its position in the field.
struct TextField::LabelGeometry {
  explicit LabelGeometry(const Label& shown)
      : label(shown), text(LayOutLike(shown, shown.text.GetDisplayedText())), box(shown.Object().LocalBox()) {
    const Vec2 at = shown.Object().LocalPosition();
    box.x += at.x, box.y += at.y;
  }
  // Distributes the free width by the alignment: a row of 300 in a box of 400, aligned at 0.5,
  // starts 50 from the left.
  float LeftOf(const TextLayout::Line& row) const {
    return box.x + (box.width - row.width) * label.VisibleAlignment().x;
  }
  // The upper edge of the text, with y pointing up. The rows' `top` and `bottom` are subtracted
  // from it.
  float Top() const { return box.y + text.size.y + (box.height - text.size.y) * label.alignment.y; }
  /// Returns the centre of a caret after `part`, the beginning of the text.
  Vec2 CaretPositionAfter(std::string_view part) const {
    // Glyph positions count decoded characters, not bytes.
    const std::size_t position = DecodeUtf8(part).size();
    // Stays the result if there are no glyphs, as in an empty field.
    Vec2 caret{LeftOf(text.lines[0]), Top() - (text.lines[0].top + text.lines[0].bottom) / 2};
    // Pairs with false are less than those with true, so a glyph at or after the caret wins over
    // any before it. In "abc", position 2 is at the left of "c". At position 3, nothing follows,
    // and the right side of "c" is used.
    std::pair least(true, text.source.text.size() + 1);
    for (const TextLayout::Line& row : text.lines) {
      float x = LeftOf(row);
      for (std::size_t i = row.first; i < row.end; ++i) {
        const PlacedGlyph& glyph = text.glyphs[i];
        // Where the direction changes, the caret is beside the second character.
        const bool isBefore = glyph.position < position;
        const std::pair distance(isBefore, isBefore ? position - glyph.position : glyph.position - position);
        // A left-to-right character ends at its right side, while a right-to-left one begins
        // there.
        const bool isOnRight = isBefore != glyph.IsRightToLeft();
        // Several glyphs can belong to the same character.
        if (distance < least || (distance == least && isOnRight)) {
          least = distance;
          caret = {isOnRight ? x + glyph.advance : x, Top() - (row.top + row.bottom) / 2};
        }
        x += glyph.advance;
      }
    }
    return caret;
  }

  const Label& label;
  TextLayout text;
  Box box;
};

void TextField::OnTapped(PointerEvent& tap) {
  const bool isFirst = m_editState != EditState::Editing;
  m_isTextSelected = false;  // a tap on the selected text sets the caret
  BeginEdit();
  // BeginEdit() may have refused. If it has just selected the whole text, the caret stays at the
  // end.
  if (m_editState == EditState::Editing && !(isFirst && selectsAllOnEdit))
    MoveCaretTo(Camera::Main().ScreenToObject(tap.position, Object()));
}

void TextField::MoveCaretTo(Vec2 position) {
  // With unfinished text in the label, its offsets wouldn't match those of `text`.
  if (!m_label || !m_compositionText.empty()) return;
  const LabelGeometry shown(*m_label);
  const std::size_t end = std::min(m_visibleStart + m_label->text.GetDisplayedText().size(), text.size());
  const auto distance = [&](std::size_t caret) {  // prefers the nearest line, then the nearest place in it
    const Vec2 offset =
        shown.CaretPositionAfter(text.substr(m_visibleStart, caret - m_visibleStart)) - position;
    // Rounding makes tiny vertical differences equal, so that the horizontal distance decides
    // within a line.
    return std::pair(std::round(std::abs(offset.y)), std::abs(offset.x));
  };
  // Measures each caret position in the visible part and keeps the nearest.
  m_caret = m_visibleStart;
  auto least = distance(m_caret);
  for (std::size_t caret = m_visibleStart; caret < end;) {
    caret = NextCharacter(text, caret);
    // Several positions in the text can be at the same place on the screen, because an emoji or a ligature
    // has several characters. The last position is the one after it.
    if (const auto now = distance(caret); now <= least) {
      least = now;
      m_caret = caret;
    }
  }
  ShowText();
}

void TextField::OnDisabled() {
  // Does nothing unless the field is being edited. Otherwise it commits unfinished text and raises
  // `onEndEdit`.
  EndEdit(EditState::LostFocus);
  Control::OnDisabled();
}

void TextField::Draw(Painter& painter) {
  Control::Draw(painter);
  // UpdateVisiblePart() stores the width it used, so the text is fitted once for each change.
  if (m_label && !text.empty() && m_lastAvailableWidth != AvailableWidth())
    ShowText();  // the field's size has changed
  if (m_editState != EditState::Editing || !m_label) return;
  const LabelGeometry shown(*m_label);
  if (m_isTextSelected)
    for (const TextLayout::Line& row : shown.text.lines)
      painter.DrawPicture({}, {shown.LeftOf(row), shown.Top() - row.bottom, row.width, row.bottom - row.top},
                          Colour::FromBytes(0xD9, 0xC4, 0xFF));
  // The caret is visible for the first 0.6 of each second.
  if (std::fmod(World::Current().GetClock().RealTime() - m_blinkStartedAt, 1) > 0.6) return;
  // The label begins at m_visibleStart, so the part before it is cut off to measure the caret
  // within the label.
  const std::string before = text.substr(0, m_caret) + m_compositionText.substr(0, m_compositionCaret);
  const Vec2 caret = shown.CaretPositionAfter(before.substr(std::min(m_visibleStart, before.size())));
  const float height = m_label->fontSize * 1.2f;
  painter.DrawPicture({}, {caret.x - 3, caret.y - height / 2, 4, height},
                      Colour::FromBytes(0x9A, 0x5C, 0xFA));
}

}  // namespace Engine
