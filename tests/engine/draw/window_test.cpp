/*
 * Runs windows on SDL's dummy video driver and checks what their main loop does with events.
 * Components push SDL events during a frame, the loop handles them in the next one, and a quit
 * event ends Run after that frame. Placement and full screen outlast a Window, so some tests close
 * one and open another to look at what was kept.
 */
#include "engine/draw/window.h"

#include <SDL.h>

#include <cstdlib>

#include "engine/device/screen.h"
#include "engine/draw/camera.h"
#include "engine/ui/input.h"
#include "fixtures/one_world.h"

namespace Engine {
namespace {

/// Sends SDL_QUIT in its third frame.
class QuittingComponent : public Component {
 public:
  int frames = 0;
  std::string events;

  void OnFrame() override {
    // The event is handled in the next frame, which still runs, so Run lasts four frames.
    if (++frames != 3) return;
    SDL_Event close{};
    close.type = SDL_QUIT;
    SDL_PushEvent(&close);
  }
  void OnQuit() override { events += "quit"; }
};

SDL_Window* Find(const Window& window) { return SDL_GetWindowFromID(window.Id()); }
// SDL_WINDOW_FULLSCREEN is also part of SDL_WINDOW_FULLSCREEN_DESKTOP, so this covers both modes.
bool IsFullScreen(const Window& window) { return SDL_GetWindowFlags(Find(window)) & SDL_WINDOW_FULLSCREEN; }

/// Presses one key in each frame, then sends SDL_QUIT.
class KeySender : public Component {
 public:
  const Window* window = nullptr;
  std::vector<SDL_Keysym> keys;
  std::vector<bool> wasFullScreen;  // whether the window filled the screen, at the start of each frame
  int typedCount = 0;               // number of inputs that the game received

  void OnFrame() override {
    wasFullScreen.push_back(IsFullScreen(*window));
    typedCount += static_cast<int>(CurrentInput().typing.size());
    SDL_Event event{};
    // The size already includes this frame: with three keys, frames 1 to 3 send keys[0] to
    // keys[2], and later frames send SDL_QUIT.
    event.type = wasFullScreen.size() <= keys.size() ? SDL_KEYDOWN : SDL_QUIT;
    if (event.type == SDL_KEYDOWN) event.key.keysym = keys[wasFullScreen.size() - 1];
    SDL_PushEvent(&event);
  }
};

class WindowTest : public OneWorld {
 protected:
  // SDL reads the variable when its video starts, so it has to be set before a test creates a
  // Window.
  WindowTest() { setenv("SDL_VIDEODRIVER", "dummy", 1); }
  ~WindowTest() override { unsetenv("SDL_VIDEODRIVER"); }

  /// Moves and resizes a window, hides it, and then closes it.
  void MoveAndHideWindow() {
    Window window("Test");
    int frames = 0;
    window.beforeFrame = [&] {
      if (++frames == 1) {
        SDL_SetWindowPosition(Find(window), 40, 50);
        SDL_SetWindowSize(Find(window), 300, 500);
      }
      if (frames == 2) SDL_HideWindow(Find(window));
      SDL_Event quit{.type = SDL_QUIT};
      if (frames == 3) SDL_PushEvent(&quit);
    };
    window.Run(world);
  }
};

TEST_F(WindowTest, CallsOnQuitWhenClosed) {
  auto& closer = NewObject("Closer").Add<QuittingComponent>();
  int events = 0;
  double seconds = 1'000;
  {
    Window window("Test");
    window.onEvent = [&](const SDL_Event&) { ++events; };
    window.now = [&] { return seconds; };
    window.beforeFrame = [&] { seconds += 600; };
    window.Run(world);
  }
  EXPECT_EQ(closer.events, "quit");
  // beforeFrame adds 600 each time, and the three steps between four frames make 1'800.
  EXPECT_EQ(world.GetClock().RealTime(), 1'800) << "expected four frames by the given clock";
  EXPECT_GT(events, 0);
  // Nine tenths of 768 is 691, and 691 * 9 / 16 is 388, both rounded down.
  EXPECT_EQ(ScreenSize(), (Vec2{388, 691})) << "the window must fit on this small display of 1024 by 768";
}

TEST_F(WindowTest, TogglesAndRemembersFullScreen) {
  auto& keySender = NewObject("Typist").Add<KeySender>();
  keySender.keys = {{.sym = SDLK_F11}, {.sym = SDLK_F11}, {.sym = SDLK_RETURN, .mod = KMOD_LALT}};
  {
    Window window("Test");
    keySender.window = &window;
    window.Run(world);
  }
  // Each entry after the first shows the effect of the event sent one frame earlier: F11 turns
  // full screen on, F11 turns it off and Alt+Enter turns it on again. The fifth frame is the one
  // that handles SDL_QUIT.
  EXPECT_EQ(keySender.wasFullScreen, (std::vector{false, true, false, true, true}));
  EXPECT_EQ(keySender.typedCount, 0);

  const Window again("Test");
  EXPECT_TRUE(IsFullScreen(again));
}

TEST_F(WindowTest, ReopensAtItsLastPosition) {
  MoveAndHideWindow();
  const Window again("Test");
  const WindowPlacement placement = ReadWindowPlacement(Find(again));
  EXPECT_EQ(placement, (WindowPlacement{.x = 40, .y = 50, .width = 300, .height = 500}));
}

TEST_F(WindowTest, LetsTheScreenSleepWhileItIsHidden) {
  bool isSleepAllowed = true;
  SetDesktop({.setSleepAllowed = [&](bool allowed) { isSleepAllowed = allowed; }});
  SetScreenSleepTimeout(kNeverSleeps);
  ASSERT_FALSE(isSleepAllowed);
  MoveAndHideWindow();
  EXPECT_TRUE(isSleepAllowed);
  // The callback refers to a local variable, so it must be gone before the test returns.
  SetDesktop({});
}

class EventSender : public Component {
 public:
  std::vector<SDL_Event> events;
  std::size_t sent = 0;
  void OnFrame() override {
    // Unlike SDL_PushEvent, this keeps the event's time.
    if (sent < events.size()) SDL_PeepEvents(&events[sent++], 1, SDL_ADDEVENT, 0, 0);
  }
};

TEST_F(WindowTest, AsksForConfirmationOnlyWhenThePlayerClosesIt) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  const auto close = [](Uint32 milliseconds) {
    return SDL_Event{
        .window = {.type = SDL_WINDOWEVENT, .timestamp = milliseconds, .event = SDL_WINDOWEVENT_CLOSE}};
  };
  const SDL_Event quit{.type = SDL_QUIT};
  const struct {
    std::vector<SDL_Event> events;
    int questions;
  } cases[] = {
      {{close(1'000), close(1'100), close(1'200), close(2'000)}, 2},  // a triple click counts as one click
      {{close(1'000), quit}, 1},
      {{quit}, 0}};
  for (const auto& [events, questions] : cases) {
    World player;
    const World::Scope scope(player);
    auto& sender = player.GetStage().ActiveScene().AddChild("Sender").Add<EventSender>();
    sender.events = events;
    int askCount = 0;
    Window window("Test");
    // The first question is refused and the second accepted. In the first case the clicks at 1'100
    // and 1'200 are ignored, and the one at 2'000 asks again and closes the window. SDL_QUIT
    // closes it without a question.
    window.confirmClose = [&] { return ++askCount == 2; };
    window.Run(player);
    EXPECT_EQ(askCount, questions);
    EXPECT_EQ(sender.sent, events.size());
  }
  unsetenv("SDL_VIDEODRIVER");
}

}  // namespace
}  // namespace Engine
