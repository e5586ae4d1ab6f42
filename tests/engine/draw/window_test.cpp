#include "engine/draw/window.h"

#include <SDL.h>

#include <cstdlib>

#include "engine/draw/camera.h"
#include "worlds/one_world.h"

namespace Engine {
namespace {

/// Closes the window on its third frame, as a player would.
class Closer : public Component {
 public:
  int frames = 0;
  std::string news;

  void OnFrame() override {
    if (++frames != 3) return;
    SDL_Event close{};
    close.type = SDL_QUIT;
    SDL_PushEvent(&close);
  }
  void OnQuit() override { news += "quit"; }
};

class WindowTest : public OneWorld {};

TEST_F(WindowTest, EndsThroughTheQuitNews) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  auto& closer = NewObject("Closer").Add<Closer>();
  int events = 0;
  double seconds = 1'000;
  {
    Window window("Test");
    window.onEvent = [&](const SDL_Event&) { ++events; };
    window.now = [&] { return seconds; };
    window.beforeFrame = [&] { seconds += 600; };
    window.Run(world);
  }
  EXPECT_EQ(closer.news, "quit");
  EXPECT_EQ(world.GetClock().RealTime(), 1'800) << "after four frames by the clock that it was given";
  EXPECT_GT(events, 0);
  EXPECT_EQ(ScreenSize(), (Vec2{388, 691})) << "all of it must fit on this small display of 1024 by 768";
  unsetenv("SDL_VIDEODRIVER");
}

}  // namespace
}  // namespace Engine
