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
  T& Make(const char* xml) {
    AddTemplate("Page", std::string("<Canvas>") + xml + "</Canvas>");
    T& control = *Instantiate("Page").GetBelow<T>();
    Frames();
    return control;
  }
  void Down(Vec2 at) { NextInput().MouseDown(at), Frames(); }
  void Move(Vec2 at) { NextInput().MouseMove(at), Frames(); }
  void Up() { NextInput().MouseUp(NextInput().mouse), Frames(); }
  void Type(const char* text) { NextInput().Type(text), Frames(); }
  void Press(Typing::Kind key) { NextInput().Press(key), Frames(); }
};

TEST_F(Controls, SlidersFollowTheFingerAndReportChanges) {
  auto& slider = Make<Slider>(R"x(<Slider size="400 120" minimum="0" maximum="4" whole-numbers="true"/>)x");
  std::vector<float> told;
  slider.onChanged.Add(&slider, [&](float value) { told.push_back(value); });
  Down({540, 960});
  Move({645, 960});
  Move({650, 1500});
  Move({2000, 960});
  Up();
  EXPECT_EQ(told, (std::vector<float>{2, 3, 4}));

  slider.SetValue(9);
  slider.SetSilently(1);
  slider.SetValue(std::nanf(""));
  EXPECT_EQ(told, (std::vector<float>{2, 3, 4, 0}));
  slider.interactable = false;
  Down({540, 960});
  EXPECT_EQ(slider.Value(), 0);
}

TEST_F(Controls, TwoFingersMoveTwoSliders) {
  auto& upper = Make<Slider>(R"x(<Slider size="400 120" at="0 300"/><Slider name="lower" size="400 120"/>)x");
  auto& lower = *upper.Object().Parent()->Find("lower")->Get<Slider>();
  NextInput().FingerDown(1, {440, 1260});
  NextInput().FingerDown(2, {640, 960});
  Frames();
  EXPECT_FLOAT_EQ(upper.Value(), 0.25f);
  EXPECT_FLOAT_EQ(lower.Value(), 0.75f);
  NextInput().FingerUp(1);
  NextInput().FingerMove(2, {540, 1260});
  Frames();
  EXPECT_FLOAT_EQ(upper.Value(), 0.25f);
  EXPECT_FLOAT_EQ(lower.Value(), 0.5f) << "the slider should follow its finger, even over the other slider";
}

TEST_F(Controls, TogglesReportOnlyChanges) {
  auto& toggle = Make<Toggle>(R"x(<Toggle size="200 120" on="true"/>)x");
  std::vector<bool> told;
  toggle.onChanged.Add(&toggle, [&](bool on) { told.push_back(on); });
  toggle.Set(true);
  toggle.SetSilently(false);
  Down({540, 960});
  Up();
  EXPECT_EQ(told, std::vector<bool>{true});
}

TEST_F(Controls, ATextFieldKeepsTheCaretInSight) {
  auto& field = Make<TextField>(R"x(<TextField size="400 120"/>)x");
  const Label& label = *field.Object().GetBelow<Label>();
  const std::string text = "This is far longer than the field has room for, up to its very end.";
  const auto shows = [&] { return std::string(label.text.Shown()); };
  field.SetText(text);
  EXPECT_TRUE(text.starts_with(shows()));
  field.Edit();
  EXPECT_TRUE(text.ends_with(shows()));
  Press(Typing::Home);
  EXPECT_TRUE(text.starts_with(shows()));
  EXPECT_GT(shows().size(), 5u);
  EXPECT_LE(label.PreferredSize().x, label.Object().Size().x);
  field.SetText("Short");
  EXPECT_EQ(shows(), "Short");
}

/// A handler corrects or reverts what the player types. The caret must stay where the player is typing.
TEST_F(Controls, CaretStaysInPlaceWhenAHandlerChangesText) {
  auto& field = Make<TextField>(R"x(<TextField size="400 120"/>)x");
  field.SetText("mr quill");
  field.onChanged.Add(&field, [&](const std::string& text) {
    field.SetSilently(text.starts_with(' ') ? "m quill" : ToLower(text));
  });
  field.Edit();
  for (const auto key : {Typing::Home, Typing::Right, Typing::Right, Typing::Backspace, Typing::Backspace})
    Press(key);
  EXPECT_EQ(field.Text(), "m quill") << "the handler should have restored the deleted letter";
  Type("S");
  Type("t");
  EXPECT_EQ(field.Text(), "mst quill");
}

/// A tap at the start of the second line must place the caret there. The text before that position, measured
/// alone, would end on the first line.
TEST_F(Controls, ATapMovesTheCaretOfATextField) {
  auto& field = Make<TextField>(R"x(
    <TextField size="400 200" selects-all="true">
      <Label size="260 200" font-size="36" alignment="top-left"/>
    </TextField>)x");
  field.SetText("Mira and Ottokar");
  const auto tap = [&](Vec2 from) {  // `from` is relative to the middle of the field
    Down(Vec2{540, 960} + from);
    Up();
  };
  tap({-130, 80});
  tap({-130, 80});
  Type("1");
  EXPECT_EQ(field.Text(), "1Mira and Ottokar")
      << "the first tap should select the whole text, and the second one should place the caret";
  tap({-130, 30});
  Type("2");
  EXPECT_EQ(field.Text(), "1Mira and 2Ottokar") << "the tap was on the second line";
  tap({190, 80});
  Type("3");
  EXPECT_EQ(field.Text(), "1Mira and3 2Ottokar");
}

TEST_F(Controls, TheCaretDoesNotBlinkDuringTyping) {
  Make<TextField>(R"x(<TextField size="400 120"/>)x").Edit();
  const auto isSeen = [] {
    return std::ranges::any_of(TakeSnapshot().pixels,
                               [](std::uint32_t pixel) { return (pixel & 0xFFFFFF) == 0x9A5CFA; });
  };
  for (int i = 0; i < 4; ++i) {
    Frames(15);  // Type() adds a frame, so a character is typed every 0.32 s
    Type("a");
    EXPECT_TRUE(isSeen()) << i;
  }
  Frames(40);
  EXPECT_FALSE(isSeen());
}

TEST_F(Controls, ATextFieldShowsSeveralLinesAsOne) {
  auto& field = Make<TextField>(R"x(<TextField size="400 120" limit="9"/>)x");
  field.SetText("\nWe play\r\n\r\nat\n");
  EXPECT_EQ(field.Text(), "We play a");
  field.SetText(
      "a\tb\x01"
      "c\n");
  EXPECT_EQ(field.Text(), "a bc");
}

TEST_F(Controls, TextFieldsReportTypingAndHowEditingEnded) {
  auto& field = Make<TextField>(R"x(<TextField size="400 120" limit="4" placeholder="Name"/>)x");
  const Label& label = *field.Object().GetBelow<Label>();
  EXPECT_EQ(label.text, "Name");
  std::vector<std::string> told;
  field.onChanged.Add(&field, [&](const std::string& text) { told.push_back(text); });
  field.onEndEdit.Add(&field, [&](const std::string& text) { told.push_back("end " + text); });
  Type("x");
  EXPECT_EQ(field.Text(), "") << "the field must ignore typing before it is edited";

  Down({540, 960});
  Up();
  EXPECT_EQ(field.Keyboard(), KeyboardState::Visible);
  Type("한é\n");
  Press(Typing::Left);
  NextInput().typing.push_back({Typing::Composing, "ㄱ"});
  Frames();
  EXPECT_EQ(label.text, "한ㄱé");
  EXPECT_EQ(field.Text(), "한é");
  Type("abc");
  Press(Typing::Backspace);
  Press(Typing::Done);
  EXPECT_EQ(told, (std::vector<std::string>{"한é", "한abé", "한aé", "end 한aé"}));
  EXPECT_EQ(field.Keyboard(), KeyboardState::Done);

  field.Edit();
  NextInput().escapeReleased = true;
  Frames();
  EXPECT_EQ(field.Keyboard(), KeyboardState::Canceled);
  EXPECT_FALSE(CurrentInput().escapeReleased)
      << "Escape must only end the editing, not leave the scene as well";
  field.Edit();
  Down({10, 10});
  EXPECT_EQ(field.Keyboard(), KeyboardState::LostFocus);
}

TEST_F(Controls, TypingReplacesTheSelectedText) {
  auto& field = Make<TextField>(R"x(<TextField size="400 120" selects-all="true"/>)x");
  const auto enter = [&] {
    field.EndEdit();
    field.SetText("Mira");
    Down({540, 960});
    Up();
  };
  for (const auto& [key, text] : {std::pair{Typing::Delete, "x"},
                                  {Typing::Backspace, "x"},
                                  {Typing::Left, "xMira"},
                                  {Typing::End, "Mirax"}}) {
    enter();
    Press(key);
    Type("x");
    EXPECT_EQ(field.Text(), text);
  }
  enter();
  Type("Otto");
  EXPECT_EQ(field.Text(), "Otto");
  Press(Typing::SelectAll);
  NextInput().typing.push_back({Typing::Composing, "ㄱ"});
  Frames();
  EXPECT_EQ(field.Text(), "");
}

}  // namespace
}  // namespace Engine
