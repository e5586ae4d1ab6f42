/*
 * Drives sliders, toggles and text fields through simulated input and checks their values, events
 * and displayed text. Each test builds a page from XML on a screen of 1080 by 1920, where a
 * control without an offset has its middle at (540, 960). The fixture's helpers put an event into
 * the next frame's input and then run that frame, so its effect can be checked right after the
 * call. Events added to NextInput() directly wait until RunFrames().
 */
#include <algorithm>

#include "engine/draw/camera.h"
#include "engine/draw/snapshot.h"
#include "engine/string_utils.h"
#include "engine/ui/input.h"
#include "engine/ui/slider.h"
#include "engine/ui/text_field.h"
#include "engine/ui/toggle.h"
#include "fixtures/one_world.h"

namespace Engine {
namespace {

class Controls : public OneWorld {
 protected:
  Controls() { SetScreenSize({1080, 1920}); }
  template <class T>
  T& CreateFromTemplate(const char* xml) {
    AddTemplate("Page", std::string("<Canvas>") + xml + "</Canvas>");
    T& control = *Instantiate("Page").GetHereOrBelow<T>();
    RunFrames();
    return control;
  }
  void PressMouse(Vec2 at) { NextInput().MouseDown(at), RunFrames(); }
  void MoveMouse(Vec2 at) { NextInput().MouseMove(at), RunFrames(); }
  void ReleaseMouse() { NextInput().MouseUp(NextInput().mouse), RunFrames(); }
  void TypeText(const char* text) { NextInput().TypeText(text), RunFrames(); }
  void PressKey(TypingEvent::Kind key) { NextInput().PressKey(key), RunFrames(); }
};

TEST_F(Controls, SlidersFollowTheFingerAndReportChanges) {
  auto& slider = CreateFromTemplate<Slider>(
      R"x(<Slider size="400 120" minimum="0" maximum="4" whole-numbers="true"/>)x");
  std::vector<float> reported;
  slider.onChanged.Add(&slider, [&](float value) { reported.push_back(value); });
  // The slider spans x from 340 to 740, so 540 gives 2 of 4. 645 gives 3.05, rounded to 3, and 650
  // gives 3 again, which isn't reported. 2000 is limited to 4. Leaving the slider's height doesn't
  // end the drag.
  PressMouse({540, 960});
  MoveMouse({645, 960});
  MoveMouse({650, 1500});
  MoveMouse({2000, 960});
  ReleaseMouse();
  EXPECT_EQ(reported, (std::vector<float>{2, 3, 4}));

  // 9 is limited to 4, which is already the value, so nothing is reported. NaN becomes the
  // minimum, 0, and is reported.
  slider.SetValue(9);
  slider.SetSilently(1);
  slider.SetValue(std::nanf(""));
  EXPECT_EQ(reported, (std::vector<float>{2, 3, 4, 0}));
  slider.interactable = false;
  PressMouse({540, 960});
  EXPECT_EQ(slider.Value(), 0);
}

TEST_F(Controls, TwoFingersMoveTwoSliders) {
  auto& upper = CreateFromTemplate<Slider>(
      R"x(<Slider size="400 120" at="0 300"/><Slider name="lower" size="400 120"/>)x");
  auto& lower = *upper.Object().Parent()->Find("lower")->Get<Slider>();
  // The sliders start at x = 340 and are 400 wide, so 440 gives 0.25 and 640 gives 0.75. The upper
  // one has its middle at y = 960 + 300.
  NextInput().FingerDown(1, {440, 1260});
  NextInput().FingerDown(2, {640, 960});
  RunFrames();
  EXPECT_FLOAT_EQ(upper.Value(), 0.25f);
  EXPECT_FLOAT_EQ(lower.Value(), 0.75f);
  NextInput().FingerUp(1);
  NextInput().FingerMove(2, {540, 1260});
  RunFrames();
  EXPECT_FLOAT_EQ(upper.Value(), 0.25f);
  EXPECT_FLOAT_EQ(lower.Value(), 0.5f) << "the slider should follow its finger, even over the other slider";
}

TEST_F(Controls, TogglesReportOnlyChanges) {
  auto& toggle = CreateFromTemplate<Toggle>(R"x(<Toggle size="200 120" on="true"/>)x");
  std::vector<bool> reported;
  toggle.onChanged.Add(&toggle, [&](bool on) { reported.push_back(on); });
  toggle.Set(true);
  toggle.SetSilently(false);
  PressMouse({540, 960});
  ReleaseMouse();
  EXPECT_EQ(reported, std::vector<bool>{true});
}

TEST_F(Controls, ATextFieldKeepsTheCaretVisible) {
  auto& field = CreateFromTemplate<TextField>(R"x(<TextField size="400 120"/>)x");
  const Label& label = *field.Object().GetHereOrBelow<Label>();
  const std::string text = "This is far longer than the field has room for, up to its very end.";
  const auto shows = [&] { return std::string(label.text.GetDisplayedText()); };
  field.SetText(text);
  EXPECT_TRUE(text.starts_with(shows()));
  field.BeginEdit();
  EXPECT_TRUE(text.ends_with(shows()));
  PressKey(TypingEvent::Home);
  EXPECT_TRUE(text.starts_with(shows()));
  // An empty text would pass the checks for the start and the end, so this makes sure that
  // something is shown.
  EXPECT_GT(shows().size(), 5u);
  EXPECT_LE(label.PreferredSize().x, label.Object().Size().x);
  field.SetText("Short");
  EXPECT_EQ(shows(), "Short");
}

/// A handler corrects or reverts what the player types. The caret must stay where the player is typing.
TEST_F(Controls, CaretStaysInPlaceWhenAHandlerChangesText) {
  auto& field = CreateFromTemplate<TextField>(R"x(<TextField size="400 120"/>)x");
  field.SetText("mr quill");
  // The first Backspace leaves "m quill" with the caret after the m. The second one leaves a
  // leading space, so the handler puts the m back, and the caret must be after it again for the
  // next letters to land there.
  field.onChanged.Add(&field, [&](const std::string& text) {
    field.SetSilently(text.starts_with(' ') ? "m quill" : ToLower(text));
  });
  field.BeginEdit();
  for (const auto key : {TypingEvent::Home, TypingEvent::Right, TypingEvent::Right, TypingEvent::Backspace,
                         TypingEvent::Backspace})
    PressKey(key);
  EXPECT_EQ(field.Text(), "m quill") << "the handler should have restored the deleted letter";
  TypeText("S");
  TypeText("t");
  EXPECT_EQ(field.Text(), "mst quill");
}

/// A tap at the start of the second line must place the caret there. The text before that position, measured
/// alone, would end on the first line.
TEST_F(Controls, ATapMovesTheCaretOfATextField) {
  auto& field = CreateFromTemplate<TextField>(R"x(
    <TextField size="400 200" selects-all-on-edit="true">
      <Label size="260 200" font-size="36" alignment="top-left"/>
    </TextField>)x");
  field.SetText("Mira and Ottokar");
  const auto tap = [&](Vec2 from) {  // `from` is relative to the middle of the field
    PressMouse(Vec2{540, 960} + from);
    ReleaseMouse();
  };
  tap({-130, 80});
  tap({-130, 80});
  TypeText("1");
  EXPECT_EQ(field.Text(), "1Mira and Ottokar")
      << "the first tap should select the whole text, and the second one should place the caret";
  tap({-130, 30});
  TypeText("2");
  EXPECT_EQ(field.Text(), "1Mira and 2Ottokar") << "the tap was on the second line";
  // This is right of the label but still inside the field, so the caret goes to the end of the
  // first line, before the space where the line breaks.
  tap({190, 80});
  TypeText("3");
  EXPECT_EQ(field.Text(), "1Mira and3 2Ottokar");
}

TEST_F(Controls, ATextFieldSupportsRightToLeftText) {
  auto& field = CreateFromTemplate<TextField>(R"x(<TextField size="400 120"/>)x");
  field.SetText("אב 12 Tom");
  const auto tap = [&](float x) {
    PressMouse({540 + x, 960});
    ReleaseMouse();
  };
  tap(190);
  TypeText("ש");
  EXPECT_EQ(field.Text(), "שאב 12 Tom") << "the text should begin on the right";
  // In right-to-left text, a step to the left goes forward, here past one letter.
  PressKey(TypingEvent::Left);
  TypeText("ת");
  EXPECT_EQ(field.Text(), "שאתב 12 Tom") << "the caret should have moved to the left";
  // The name is drawn at the left end but reads from left to right, so its left edge is the place
  // before the T, not the end of the text.
  tap(-190);
  TypeText("!");
  EXPECT_EQ(field.Text(), "שאתב 12 !Tom") << "the text is left of the name";
  field.SetText("لا");
  tap(0);
  TypeText("!");
  EXPECT_EQ(field.Text(), "لا!") << "two letters that are drawn as one should stay together";
}

TEST_F(Controls, TheCaretDoesNotBlinkDuringTyping) {
  CreateFromTemplate<TextField>(R"x(<TextField size="400 120"/>)x").BeginEdit();
  const auto isCaretVisible = [] {
    return std::ranges::any_of(DrawSnapshot().pixels,
                               [](std::uint32_t pixel) { return (pixel & 0xFFFFFF) == 0x9A5CFA; });
  };
  for (int i = 0; i < 4; ++i) {
    RunFrames(15);  // TypeText() adds a frame, so a character is typed every 0.32 s
    TypeText("a");
    EXPECT_TRUE(isCaretVisible()) << i;
  }
  // After 0.8 s without typing, the caret should be in the hidden part of its blinking.
  RunFrames(40);
  EXPECT_FALSE(isCaretVisible());
}

TEST_F(Controls, ATextFieldShowsSeveralLinesAsOne) {
  auto& field = CreateFromTemplate<TextField>(R"x(<TextField size="400 120" limit="9"/>)x");
  // Line breaks at the ends are dropped, and those in between become one space. That gives "We
  // play at", which the limit cuts to 9 characters.
  field.SetText("\nWe play\r\n\r\nat\n");
  EXPECT_EQ(field.Text(), "We play a");
  // The literal is split because c is a hexadecimal digit and would otherwise belong to the
  // escape. The tab becomes a space, and the control character disappears.
  field.SetText(
      "a\tb\x01"
      "c\n");
  EXPECT_EQ(field.Text(), "a bc");
}

TEST_F(Controls, TextFieldsReportTypingAndHowEditingEnded) {
  auto& field =
      CreateFromTemplate<TextField>(R"x(<TextField size="400 120" limit="4" placeholder="Name"/>)x");
  const Label& label = *field.Object().GetHereOrBelow<Label>();
  EXPECT_EQ(label.text, "Name");
  std::vector<std::string> reported;
  field.onChanged.Add(&field, [&](const std::string& text) { reported.push_back(text); });
  field.onEndEdit.Add(&field, [&](const std::string& text) { reported.push_back("end " + text); });
  TypeText("x");
  EXPECT_EQ(field.Text(), "") << "the field must ignore typing before it is edited";

  PressMouse({540, 960});
  ReleaseMouse();
  EXPECT_EQ(field.GetEditState(), EditState::Editing);
  TypeText("한é\n");
  PressKey(TypingEvent::Left);
  // Composed text appears in the label at the caret, but isn't part of Text() yet.
  NextInput().typing.push_back({TypingEvent::Composing, "ㄱ"});
  RunFrames();
  EXPECT_EQ(label.text, "한ㄱé");
  EXPECT_EQ(field.Text(), "한é");
  // Only a and b fit into the limit of 4. It counts characters, as the two that are already there
  // take more than 4 bytes in UTF-8.
  TypeText("abc");
  PressKey(TypingEvent::Backspace);
  PressKey(TypingEvent::Enter);
  EXPECT_EQ(reported, (std::vector<std::string>{"한é", "한abé", "한aé", "end 한aé"}));
  EXPECT_EQ(field.GetEditState(), EditState::Done);

  field.BeginEdit();
  NextInput().escapeReleased = true;
  RunFrames();
  EXPECT_EQ(field.GetEditState(), EditState::Canceled);
  EXPECT_FALSE(CurrentInput().escapeReleased)
      << "Escape must only end the editing, not leave the scene as well";
  field.BeginEdit();
  PressMouse({10, 10});
  EXPECT_EQ(field.GetEditState(), EditState::LostFocus);
}

TEST_F(Controls, TypingReplacesTheSelectedText) {
  auto& field = CreateFromTemplate<TextField>(R"x(<TextField size="400 120" selects-all-on-edit="true"/>)x");
  const auto enter = [&] {
    field.EndEdit();
    field.SetText("Mira");
    PressMouse({540, 960});
    ReleaseMouse();
  };
  // Delete and Backspace remove the selected text, while Left and End only drop the selection and
  // leave the caret at the start or the end.
  for (const auto& [key, text] : {std::pair{TypingEvent::Delete, "x"},
                                  {TypingEvent::Backspace, "x"},
                                  {TypingEvent::Left, "xMira"},
                                  {TypingEvent::End, "Mirax"}}) {
    enter();
    PressKey(key);
    TypeText("x");
    EXPECT_EQ(field.Text(), text);
  }
  enter();
  TypeText("Otto");
  EXPECT_EQ(field.Text(), "Otto");
  PressKey(TypingEvent::SelectAll);
  NextInput().typing.push_back({TypingEvent::Composing, "ㄱ"});
  RunFrames();
  // Composing removes the selected text at once, although the composed letter isn't in the text
  // yet.
  EXPECT_EQ(field.Text(), "");
}

}  // namespace
}  // namespace Engine
