/*
 * Feeds handmade SDL events to AddEventToInput() and checks the resulting input state, as well as
 * the fields and buttons that react to it. SDL counts y from the top, the game from the bottom.
 * The text tests imitate the different orders in which input methods send compositions, finished
 * text and keys. Several events can be queued for one frame before RunFrames() lets the field
 * handle them, often over two frames, because a key may have to wait for text that belongs before
 * it.
 */
#include <SDL.h>

#include <cstdlib>

#include "engine/draw/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "engine/ui/text_field.h"
#include "fixtures/one_world.h"

namespace Engine {
namespace {

using InputEvents = OneWorld;

TEST_F(InputEvents, ConvertPositionsAndIgnoreEmulatedClicks) {
  SetScreenSize({1000, 2000});
  Input input;
  SDL_Event event{};
  event.type = SDL_MOUSEBUTTONDOWN;
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = 10;
  // This becomes 2000 - 1900 = 100. A finger's position is a fraction of the screen instead, so
  // 0.25 from the top gives 1500 from the bottom.
  event.button.y = 1900;
  AddEventToInput(event, input);
  EXPECT_TRUE(input.HasTouchBegan());
  EXPECT_EQ(input.mouse, (Vec2{10, 100}));
  event.type = SDL_MOUSEBUTTONUP;
  AddEventToInput(event, input);
  input.ClearEvents();

  // SDL_Event is a union, so it is cleared to keep the old button data out of the finger's fields.
  event = {};
  event.type = SDL_FINGERDOWN;
  event.tfinger.x = 0.5f;
  event.tfinger.y = 0.25f;
  AddEventToInput(event, input);
  event = {};
  event.type = SDL_MOUSEBUTTONDOWN;  // SDL also reports the finger as a mouse
  event.button.button = SDL_BUTTON_LEFT;
  event.button.which = SDL_TOUCH_MOUSEID;
  AddEventToInput(event, input);
  ASSERT_EQ(input.touches.size(), 1u);
  EXPECT_EQ(input.touches[0].position, (Vec2{500, 1500}));
  EXPECT_TRUE(input.usesTouch);
  EXPECT_FALSE(input.primaryPressed);
}

TEST_F(InputEvents, NoticeAReleaseOverAnotherWindow) {
  const Vec2 button{10, 100}, outside{-300, 100};
  Input input;
  const auto next = [&](bool isHeld, Vec2 at, bool isOurs) {
    input.ClearEvents();
    input.CorrectMouseButton(isHeld, at, isOurs);  // the mouse button's state changes without an SDL event
  };
  input.MouseDown(button);
  next(true, button, false);
  EXPECT_TRUE(input.primaryHeld) << "the other window came forward while the button was held";
  next(false, outside, false);
  EXPECT_TRUE(input.primaryReleased);
  EXPECT_FALSE(input.primaryHeld);
  EXPECT_EQ(input.mouse, outside) << "the release must be outside, or it would tap the button";
  next(true, outside, false);
  EXPECT_FALSE(input.primaryPressed) << "a click in the other window must be ignored";
  // The button has to come up before a new press can count, since it is still held from the
  // ignored click in the other window.
  next(false, button, true);
  next(true, button, true);
  EXPECT_TRUE(input.primaryPressed) << "the first tap after the return should count";
}

/// Sends events that SDL sends while a text field is edited.
class TypedEvents : public OneWorld {
 protected:
  TypedEvents() {
    SetScreenSize({1080, 1920});
    AddTemplate("Page", R"x(<Canvas><TextField size="400 120"/></Canvas>)x");
    field = Instantiate("Page").GetHereOrBelow<TextField>();
    RunFrames();
    field->BeginEdit();
  }
  // Only queues the key, so a test can put several events into the same frame. The last parameter
  // is the event's time in milliseconds.
  void SendKey(SDL_Keycode key, std::uint16_t held = KMOD_NONE, std::uint32_t now = 0) {
    SDL_Event event{.key = {.type = SDL_KEYDOWN, .timestamp = now, .keysym = {.sym = key, .mod = held}}};
    AddEventToInput(event, NextInput());
  }
  void SendText(const char* text) {
    SDL_Event event{.text = {.type = SDL_TEXTINPUT}};
    SDL_strlcpy(event.text.text, text, sizeof event.text.text);
    AddEventToInput(event, NextInput());
  }
  // Takes a copy because SDL's event holds a pointer to changeable characters. The copy lives
  // until the call returns. An empty text means that nothing is being composed.
  void SendComposition(std::string text, int start = -1, int length = -1) {
    SDL_Event event{
        .editExt = {.type = SDL_TEXTEDITING_EXT, .text = text.data(), .start = start, .length = length}};
    AddEventToInput(event, NextInput());
  }
  Ref<TextField> field;
};

TEST_F(TypedEvents, InsertCompletedSyllablesBeforeTheNextKey) {
  // Some input methods report the end of composing before the text, others after it.
  const auto finish = [&](const char* text, bool endsBeforeText) {
    if (endsBeforeText) SendComposition("");
    SendText(text);
    if (!endsBeforeText) SendComposition("");
  };
  for (const bool isSlow : {false, true}) {  // the finished syllable may arrive one frame after the next key
    for (const bool endsBeforeText : {false, true}) {
      field->BeginEdit();
      field->SetText("");
      SendComposition("안", 0, 1);
      SendText("안");
      SendComposition("녕", 0, 1);
      // The key comes while the syllable is still being composed, and its text comes before the
      // finished syllable. The field must still put the syllable before the 1.
      SendKey(SDLK_1);
      SendText("1");
      if (isSlow) RunFrames();
      finish("녕", endsBeforeText);
      SendKey(SDLK_2);
      SendText("2");
      RunFrames(2);
      SendComposition("ㅇ", 0, 1);
      // Enter has to wait as well: the editing may only end once the last letter is in the text.
      SendKey(SDLK_RETURN);
      if (isSlow) RunFrames();
      finish("ㅇ", endsBeforeText);
      RunFrames(2);
      EXPECT_EQ(field->Text(), "안녕12ㅇ");
      EXPECT_EQ(field->GetEditState(), EditState::Done);
    }
  }
}

TEST_F(TypedEvents, KeepAnUnfinishedComposition) {
  SendComposition("안", 0, 1);
  RunFrames();
  // Ending the editing keeps the composed text instead of dropping it.
  field->EndEdit(EditState::LostFocus);
  EXPECT_EQ(field->Text(), "안");

  field->BeginEdit();
  SendComposition("녕", 0, 1);
  SendKey(SDLK_RETURN, KMOD_NONE, 1'000);  // the input method has crashed, so it never finishes the text
  RunFrames();
  EXPECT_EQ(field->GetEditState(), EditState::Editing);
  // A second Enter, 1 s after the first, no longer waits: it keeps what was composed and ends the
  // editing.
  SendKey(SDLK_RETURN, KMOD_NONE, 2'000);
  RunFrames(2);
  EXPECT_EQ(field->Text(), "안녕");
  EXPECT_EQ(field->GetEditState(), EditState::Done);
}

TEST_F(TypedEvents, ApplyCompositionsBeforeEnterInALongFrame) {
  // All of these events belong to one frame, and the text must go in before Enter ends the
  // editing, even though Enter came first.
  SendKey(SDLK_RETURN);
  SendText("안");
  SendComposition("녕", 0, 1);
  SendText("녕");
  SendComposition("");
  RunFrames(2);
  EXPECT_EQ(field->Text(), "안녕");
  EXPECT_EQ(field->GetEditState(), EditState::Done);
}

TEST_F(TypedEvents, ClickTheConfirmButtonWithEnter) {
  AddTemplate("Confirm", R"x(<Canvas><Button takes-enter="true" size="200 100" at="0 -300"/></Canvas>)x");
  Button& button = *Instantiate("Confirm").GetHereOrBelow<Button>();
  int clicks = 0;
  button.onClick.Add(&button, [&] { ++clicks; });
  const auto enter = [&](SDL_Keycode key = SDLK_RETURN, bool isRepeated = false) {
    SDL_Event event{.key = {.type = SDL_KEYDOWN, .repeat = isRepeated, .keysym = {.sym = key}}};
    AddEventToInput(event, NextInput());
    RunFrames(2);
    return std::exchange(clicks, 0);
  };
  EXPECT_EQ(enter(), 1);
  EXPECT_EQ(enter(SDLK_RETURN, true), 0) << "the player holds the key";
  EXPECT_EQ(enter(SDLK_KP_ENTER), 1);

  SendComposition("안", 0, 1);
  // This Enter finishes the syllable, so it must not press the button as well.
  EXPECT_EQ(enter(), 0);
  SendText("안");  // some input methods send the text after the key that finishes it, others before it
  RunFrames(2);
  EXPECT_EQ(clicks, 0);
  SendComposition("녕", 0, 1);
  RunFrames();
  SendText("녕");
  SendComposition("");
  EXPECT_EQ(enter(), 0);
  EXPECT_EQ(field->Text(), "안녕");
  // An empty composition before or after the key must not make Enter look like the end of a
  // syllable.
  for (const bool isAfterKey : {false, true}) {
    if (!isAfterKey) SendComposition("");  // some input methods also report that they compose nothing
    SendKey(SDLK_RETURN);
    if (isAfterKey) SendComposition("");
    RunFrames(2);
    EXPECT_EQ(std::exchange(clicks, 0), 1);
  }

  button.interactable = false;
  EXPECT_EQ(enter(), 0);
  EXPECT_EQ(field->GetEditState(), EditState::Editing) << "the player should be able to continue typing";
  button.interactable = true;
  field->EndEdit();
  EXPECT_EQ(enter(), 1);
  // The image lies over the button, so Enter must not click it.
  AddTemplate("Cover", R"x(<Canvas order="1"><Image anchor="fill"/></Canvas>)x");
  Instantiate("Cover");
  EXPECT_EQ(enter(), 0);
}

TEST_F(TypedEvents, IgnoreEventsOfAnEarlierField) {
  field->SetText("안녕");
  field->SelectAll();
  // The whole text is selected, so this syllable would replace it if UpdateTextInput() didn't
  // discard the text that was queued before.
  SendText("녕");
  UpdateTextInput();
  RunFrames();
  EXPECT_EQ(field->Text(), "안녕");
}

TEST_F(TypedEvents, TextIsCopiedAndPasted) {
  // SDL's clipboard needs the video subsystem, and the dummy driver needs no screen. Both settings
  // are undone at the end so that later tests start without them.
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  field->SetText("4F7K");
  SendKey(SDLK_c, KMOD_LCTRL);
  RunFrames();
  EXPECT_FALSE(SDL_HasClipboardText()) << "nothing was selected";
  SendKey(SDLK_a, KMOD_LCTRL);
  SendKey(SDLK_c, KMOD_LCTRL);
  RunFrames();
  SendKey(SDLK_v, KMOD_LCTRL);
  RunFrames();
  EXPECT_EQ(field->Text(), "4F7K") << "the pasted text should replace the selection";
  SendKey(SDLK_v, KMOD_LCTRL);
  RunFrames();
  EXPECT_EQ(field->Text(), "4F7K4F7K");

  field->EndEdit();
  field->limit = 10;
  // A middle click pastes this selection, not the clipboard. The field holds 8 characters and its
  // limit is 10, so only two of the million fit.
  SDL_SetPrimarySelectionText(std::string(1'000'000, 'x').c_str());
  SDL_Event click{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_MIDDLE, .x = 1, .y = 1}};
  AddEventToInput(click, NextInput());
  RunFrames();
  EXPECT_EQ(field->Text(), "4F7K4F7K") << "a middle click outside the field must not paste";
  click.button.x = 540;
  click.button.y = 960;
  AddEventToInput(click, NextInput());
  RunFrames();
  EXPECT_EQ(field->Text(), "4F7K4F7Kxx");
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  unsetenv("SDL_VIDEODRIVER");
}

}  // namespace
}  // namespace Engine
