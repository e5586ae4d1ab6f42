#include <SDL.h>

#include <algorithm>
#include <utility>

#include "engine/draw/camera.h"
#include "engine/ui/input.h"
#include "engine/ui/text_field.h"
#include "engine/world.h"

namespace Engine {

/// Returns the number of screen pixels per window unit. SDL reports mouse positions in window units.
static Vec2 PixelsPerWindowUnit(SDL_Window* window) {
  int width = 0, height = 0;
  if (window) SDL_GetWindowSize(window, &width, &height);
  if (width <= 0 || height <= 0) return {1, 1};
  return {ScreenSize().x / static_cast<float>(width), ScreenSize().y / static_cast<float>(height)};
}
/// Converts a mouse position, which starts at the upper left of the window.
static Vec2 ScreenPositionOf(std::uint32_t window, float x, float y) {
  const Vec2 pixels = PixelsPerWindowUnit(SDL_GetWindowFromID(window));
  return {x * pixels.x, ScreenSize().y - y * pixels.y};
}
/// Converts a finger's position, which is given in fractions of the window's size.
static Vec2 ScreenPositionOf(const SDL_TouchFingerEvent& finger) {
  return ScreenSize() * Vec2{finger.x, 1 - finger.y};
}

static std::string CopyAndFree(char* text) {  // copies a string from SDL and frees it
  std::string taken = text ? text : "";
  SDL_free(text);
  return taken;
}

static void AddShortcutToInput(SDL_Keycode key, Input& input) {
  if (key == SDLK_a) input.PressKey(TypingEvent::SelectAll);
  if (key == SDLK_c) input.PressKey(TypingEvent::Copy);
  if (key == SDLK_v) input.TypeText(CopyAndFree(SDL_GetClipboardText()));
}

static void AddKeyToInput(const SDL_KeyboardEvent& key, Input& input) {
  // Keys wait until the input method has finished its text. Some texts are never finished, so a key that is
  // pressed more than this many milliseconds after the first waiting key ends the wait.
  constexpr std::uint32_t kMaxWaitMilliseconds = 500;
  if (input.delayedKeys.empty())
    input.firstDelayedKeyAt = key.timestamp;
  else if (key.timestamp - input.firstDelayedKeyAt > kMaxWaitMilliseconds)
    input.AddTyping({TypingEvent::Composed, input.compositionText});
  if (key.keysym.mod & (KMOD_CTRL | KMOD_GUI)) AddShortcutToInput(key.keysym.sym, input);
  switch (key.keysym.sym) {
    case SDLK_BACKSPACE:
      return input.PressKey(TypingEvent::Backspace);
    case SDLK_DELETE:
      return input.PressKey(TypingEvent::Delete);
    case SDLK_LEFT:
      return input.PressKey(TypingEvent::Left);
    case SDLK_RIGHT:
      return input.PressKey(TypingEvent::Right);
    case SDLK_HOME:
      return input.PressKey(TypingEvent::Home);
    case SDLK_END:
      return input.PressKey(TypingEvent::End);
    case SDLK_RETURN:
    case SDLK_KP_ENTER: {  // held back: text that was composed before this key may arrive after it
      const bool endsComposition =
          std::ranges::find(input.typing, TypingEvent::Composed, &TypingEvent::kind) != input.typing.end();
      return input.delayedKeys.push_back(
          {.kind = TypingEvent::Enter, .canClickButton = !key.repeat && !endsComposition});
    }
    default:
      input.isKeyTextExpected =
          !(key.keysym.sym & SDLK_SCANCODE_MASK) ||
          (key.keysym.scancode >= SDL_SCANCODE_KP_DIVIDE && key.keysym.scancode <= SDL_SCANCODE_KP_PERIOD);
  }
}

/// Returns the text that is being composed. If a part of it is selected, the caret is at the end of that
/// part.
static TypingEvent MakeComposingEvent(const auto& edit) {
  return {TypingEvent::Composing, edit.text, edit.start < 0 ? -1 : edit.start + std::max(edit.length, 0)};
}

void AddEventToInput(const SDL_Event& event, Input& input) {
  const auto at = [](auto& mouse) {
    return ScreenPositionOf(mouse.windowID, static_cast<float>(mouse.x), static_cast<float>(mouse.y));
  };
  const bool isKeyText = std::exchange(input.isKeyTextExpected, false);
  switch (event.type) {
    case SDL_FINGERDOWN:
      return input.FingerDown(event.tfinger.fingerId, ScreenPositionOf(event.tfinger));
    case SDL_FINGERMOTION:
      return input.FingerMove(event.tfinger.fingerId, ScreenPositionOf(event.tfinger));
    case SDL_FINGERUP:
      return input.FingerUp(event.tfinger.fingerId);
    case SDL_MOUSEMOTION:  // ignores the mouse movements that SDL also reports for fingers
      if (event.motion.which != SDL_TOUCH_MOUSEID) input.MouseMove(at(event.motion));
      return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.type == SDL_MOUSEBUTTONDOWN && event.button.button == SDL_BUTTON_MIDDLE) {
        input.MouseMove(at(event.button));
        return input.AddTyping({TypingEvent::PastedAtMouse, CopyAndFree(SDL_GetPrimarySelectionText())});
      }
      if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
      return event.type == SDL_MOUSEBUTTONDOWN ? input.MouseDown(at(event.button))
                                               : input.MouseUp(at(event.button));
    case SDL_MOUSEWHEEL:
      input.wheel += event.wheel.preciseY;
      return;
    case SDL_KEYDOWN:
      return AddKeyToInput(event.key, input);
    case SDL_KEYUP:
      if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK)
        input.escapeReleased = true;
      return;
    case SDL_TEXTINPUT:
      return input.AddTyping({isKeyText ? TypingEvent::Text : TypingEvent::Composed, event.text.text});
    case SDL_TEXTEDITING:
      return input.AddTyping(MakeComposingEvent(event.edit));
    case SDL_TEXTEDITING_EXT:  // used for long texts
      return input.AddTyping(MakeComposingEvent(event.editExt));
    default:
      return;
  }
}

void CorrectMouseButton(SDL_Window* window) {
  Input& input = NextInput();
  if (!(SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK)) {
    input.missedRelease = false;
    return;
  }
  int x = 0, y = 0, left = 0, top = 0;
  const bool isHeld = SDL_GetGlobalMouseState(&x, &y) & SDL_BUTTON_LMASK;
  SDL_GetWindowPosition(window, &left, &top);
  const Vec2 at =
      ScreenPositionOf(SDL_GetWindowID(window), static_cast<float>(x - left), static_cast<float>(y - top));
  input.CorrectMouseButton(isHeld, at, SDL_GetMouseFocus() && SDL_GetKeyboardFocus());
}

void CopyToClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

void UpdateTextInput() {
  constexpr std::uint32_t kDiscardMilliseconds = 100;
  struct TextInputTarget {
    const TextField* field = nullptr;
    std::uint32_t changedAt = 0;
  };
  static PerWorld<TextInputTarget> s_inputTarget;
  const TextField* field = TextField::EditedField();
  const std::uint32_t now = SDL_GetTicks();
  if (field != s_inputTarget->field) {
    *s_inputTarget = {field, now};
    // SDL_StopTextInput() causes the input method to finish its text for the previous field. SDL delivers
    // this text later. Composed text is discarded during this pause, so that it doesn't get into the new
    // field.
    SDL_StopTextInput();
    SDL_EventState(SDL_TEXTINPUT, SDL_ENABLE);
    if (field) SDL_StartTextInput();
  }
  if (now - s_inputTarget->changedAt < kDiscardMilliseconds) return NextInput().DiscardComposition();
  if (!field) {
    if (SDL_IsTextInputActive()) SDL_StopTextInput();
    return;
  }
  const SceneObject& object = field->Object();
  const Box box = object.LocalBox();
  const Affine transform = object.ToWorld();
  const Vec2 low = Camera::Main().WorldToScreen(transform * Vec2{box.x, box.y}),
             high = Camera::Main().WorldToScreen(transform * Vec2{box.x + box.width, box.y + box.height});
  const Vec2 pixels = PixelsPerWindowUnit(SDL_GetKeyboardFocus());
  const SDL_Rect area{
      static_cast<int>(low.x / pixels.x), static_cast<int>((ScreenSize().y - high.y) / pixels.y),
      static_cast<int>((high.x - low.x) / pixels.x), static_cast<int>((high.y - low.y) / pixels.y)};
  SDL_SetTextInputRect(&area);
}

}  // namespace Engine
