#include <SDL.h>

#include "engine/draw/camera.h"
#include "engine/ui/input.h"
#include "engine/ui/text_field.h"

namespace Engine {

/// Events count window units from the upper left, which need not be pixels.
static Vec2 PlaceOf(std::uint32_t window, float x, float y) {
  int width = 0, height = 0;
  if (SDL_Window* from = SDL_GetWindowFromID(window)) SDL_GetWindowSize(from, &width, &height);
  const Vec2 screen = ScreenSize();
  if (width <= 0 || height <= 0) return {x, screen.y - y};
  return {x * screen.x / static_cast<float>(width), screen.y - y * screen.y / static_cast<float>(height)};
}
static Vec2 PlaceOf(const SDL_TouchFingerEvent& finger) {  // these are shares of the window
  return ScreenSize() * Vec2{finger.x, 1 - finger.y};
}

static void ReadKey(const SDL_KeyboardEvent& key, Input& input) {
  switch (key.keysym.sym) {
    case SDLK_BACKSPACE:
      return input.Press(Typing::Backspace);
    case SDLK_DELETE:
      return input.Press(Typing::Delete);
    case SDLK_LEFT:
      return input.Press(Typing::Left);
    case SDLK_RIGHT:
      return input.Press(Typing::Right);
    case SDLK_HOME:
      return input.Press(Typing::Home);
    case SDLK_END:
      return input.Press(Typing::End);
    case SDLK_a:
      if (key.keysym.mod & (KMOD_CTRL | KMOD_GUI)) input.Press(Typing::SelectAll);
      return;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return input.Press(Typing::Done);
    default:
      return;
  }
}

void ReadEvent(const SDL_Event& event, Input& input) {
  const auto at = [](auto& mouse) {
    return PlaceOf(mouse.windowID, static_cast<float>(mouse.x), static_cast<float>(mouse.y));
  };
  switch (event.type) {
    case SDL_FINGERDOWN:
      return input.FingerDown(event.tfinger.fingerId, PlaceOf(event.tfinger));
    case SDL_FINGERMOTION:
      return input.FingerMove(event.tfinger.fingerId, PlaceOf(event.tfinger));
    case SDL_FINGERUP:
      return input.FingerUp(event.tfinger.fingerId);
    case SDL_MOUSEMOTION:  // a finger also comes as a mouse: it must not count twice
      if (event.motion.which != SDL_TOUCH_MOUSEID) input.MouseMove(at(event.motion));
      return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
      return event.type == SDL_MOUSEBUTTONDOWN ? input.MouseDown(at(event.button))
                                               : input.MouseUp(at(event.button));
    case SDL_MOUSEWHEEL:
      input.wheel += event.wheel.preciseY;
      return;
    case SDL_KEYDOWN:
      return ReadKey(event.key, input);
    case SDL_KEYUP:
      if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK)
        input.escapeReleased = true;
      return;
    case SDL_TEXTINPUT:
      return input.Type(event.text.text);
    case SDL_TEXTEDITING:
      input.typing.push_back({Typing::Composing, event.edit.text});
      return;
    default:
      return;
  }
}

void ServeKeyboard() {
  const TextField* field = TextField::Edited();
  if (!field) {
    if (SDL_IsTextInputActive()) SDL_StopTextInput();
    return;
  }
  const SceneObject& object = field->Object();
  const Box box = object.LocalBox();
  const Affine place = object.ToWorld();
  const Vec2 low = Camera::Main().WorldToScreen(place * Vec2{box.x, box.y}),
             high = Camera::Main().WorldToScreen(place * Vec2{box.x + box.width, box.y + box.height});
  const SDL_Rect area{static_cast<int>(low.x), static_cast<int>(ScreenSize().y - high.y),
                      static_cast<int>(high.x - low.x), static_cast<int>(high.y - low.y)};
  SDL_SetTextInputRect(&area);
  if (!SDL_IsTextInputActive()) SDL_StartTextInput();
}

}  // namespace Engine
