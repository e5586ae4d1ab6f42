#include <SDL.h>

#include "engine/draw/camera.h"
#include "engine/ui/input.h"
#include "worlds/one_world.h"

namespace Engine {
namespace {

using InputEvents = OneWorld;

TEST_F(InputEvents, PlacesCountFromTheLowerLeftAndAFingerIsNoMouse) {
  SetScreenSize({1000, 2000});
  Input input;
  SDL_Event event{};
  event.type = SDL_MOUSEBUTTONDOWN;
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = 10;
  event.button.y = 1900;
  ReadEvent(event, input);
  EXPECT_TRUE(input.TouchBegan());
  EXPECT_EQ(input.mouse, (Vec2{10, 100}));
  event.type = SDL_MOUSEBUTTONUP;
  ReadEvent(event, input);
  input.Forget();

  event = {};
  event.type = SDL_FINGERDOWN;
  event.tfinger.x = 0.5f;
  event.tfinger.y = 0.25f;
  ReadEvent(event, input);
  event = {};
  event.type = SDL_MOUSEBUTTONDOWN;  // what the system makes of the finger
  event.button.button = SDL_BUTTON_LEFT;
  event.button.which = SDL_TOUCH_MOUSEID;
  ReadEvent(event, input);
  ASSERT_EQ(input.touches.size(), 1u);
  EXPECT_EQ(input.touches[0].position, (Vec2{500, 1500}));
  EXPECT_TRUE(input.hasTouch);
  EXPECT_FALSE(input.primaryDown);
}

}  // namespace
}  // namespace Engine
