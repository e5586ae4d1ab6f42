#include "engine/draw/window.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <filesystem>
#include <string>

#include "engine/clock.h"
#include "engine/draw/camera.h"
#include "engine/draw/drawing.h"
#include "engine/draw/painter.h"
#include "engine/draw/sdl_shapes.h"
#include "engine/log.h"
#include "engine/sound/speaker.h"
#include "engine/stage.h"
#include "engine/ui/input.h"
#include "engine/world.h"

namespace Engine {

/// Without a display SDL would choose a driver that draws for nobody, on all processors.
static bool HasDisplay() {
  const auto isSet = [](const char* name) {
    const char* value = SDL_getenv(name);
    return value && *value;
  };
  return isSet("DISPLAY") || isSet("WAYLAND_DISPLAY") || isSet("SDL_VIDEODRIVER");
}

/// Merely to ask for a card's renderer where there is none loads a compiler, which stays in memory.
static bool HasCard() {
  constexpr std::array kDevices{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"};
  return std::ranges::any_of(kDevices, [](const char* file) { return std::filesystem::exists(file); });
}

/// Some virtual machines have a device for graphics, but their card is made of the processor. It paints all
/// of each frame; our software renderer only what has changed.
static bool IsCardPretended() {
  using GetString = const unsigned char*(unsigned);
  constexpr unsigned kRendererName = 0x1F01;
  const auto getString = reinterpret_cast<GetString*>(SDL_GL_GetProcAddress("glGetString"));
  const auto* name = getString ? reinterpret_cast<const char*>(getString(kRendererName)) : nullptr;
  return name && (std::strstr(name, "llvmpipe") || std::strstr(name, "softpipe"));
}

Window::Window(const char* title) {
  if (!HasDisplay() || SDL_InitSubSystem(SDL_INIT_VIDEO)) throw NoDisplay();
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  SDL_Rect free{0, 0, 0, 1'200};
  SDL_GetDisplayUsableBounds(0, &free);
  const int height = std::min(1'080, free.h * 9 / 10);  // the rest is for the title bar
  m_window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, height * 9 / 16, height,
                              SDL_WINDOW_RESIZABLE);
  if (m_window) {
    SDL_SetWindowMinimumSize(m_window, 270, 480);
    if (HasCard()) m_renderer = SDL_CreateRenderer(m_window, -1, SDL_RENDERER_PRESENTVSYNC);
  }
  if (m_window && (!m_renderer || (!IsSoftware(m_renderer) && IsCardPretended()))) {
    if (m_renderer) SDL_DestroyRenderer(m_renderer);
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // or the picture would pass through that card
    m_renderer = SDL_CreateRenderer(m_window, -1, SDL_RENDERER_SOFTWARE);
  }
  if (!m_renderer) throw std::runtime_error(std::string("The window does not open: ") + SDL_GetError());
  m_painter = std::make_unique<Painter>(m_renderer);
}

Window::~Window() {
  m_painter.reset();
  SDL_DestroyRenderer(m_renderer);
  SDL_DestroyWindow(m_window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::ReadEvents(World& world) {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (onEvent) onEvent(event);
    ReadEvent(event, NextInput());
    Stage& stage = world.GetStage();
    if (event.type == SDL_QUIT) stage.Quit();
    if (event.type != SDL_WINDOWEVENT) continue;
    m_painter->Forget();
    switch (event.window.event) {
      case SDL_WINDOWEVENT_FOCUS_GAINED:
        stage.TellFocus(true);
        break;
      case SDL_WINDOWEVENT_FOCUS_LOST:
        stage.TellFocus(false);
        break;
      case SDL_WINDOWEVENT_MINIMIZED:
        if (!m_minimised) stage.TellPaused(true);
        m_minimised = true;
        if (Speaker* speaker = Speaker::Current()) speaker->SetPaused(true);
        break;
      case SDL_WINDOWEVENT_RESTORED:
        // On the next frame: its clocks know how long the pause was.
        if (m_minimised) world.Post([] { World::Current().GetStage().TellPaused(false); });
        m_minimised = false;
        if (Speaker* speaker = Speaker::Current()) speaker->SetPaused(false);
        break;
      default:
        break;
    }
  }
}

void Window::Run(World& world) {
  const World::Scope scope(world);
  SetDrawing([this] {
    m_painter->BeginFrame(kNight);
    DrawWorld(*m_painter);
  });
  if (!Speaker::Open()) LogWarning("No sound device: the game is silent");
  const double ticksPerSecond = static_cast<double>(SDL_GetPerformanceFrequency());
  std::uint64_t last = SDL_GetPerformanceCounter();
  const auto sinceLast = [&] {
    return static_cast<double>(SDL_GetPerformanceCounter() - last) / ticksPerSecond;
  };
  while (!world.GetStage().Quits()) {
    if (m_minimised) SDL_WaitEventTimeout(nullptr, 500);
    ReadEvents(world);
    ServeKeyboard();
    if (m_minimised) {  // nobody looks: the game rests, as on a phone
      if (whileMinimised) whileMinimised(sinceLast());
      continue;
    }
    int width, height;
    SDL_GetRendererOutputSize(m_renderer, &width, &height);
    SetScreenSize({static_cast<float>(width), static_cast<float>(height)});

    // A screen that is quicker than the game, or that never waits, must not drive it faster.
    const double early = 1.0 / world.GetClock().targetFrameRate - 0.002 - sinceLast();
    if (early > 0) SDL_Delay(static_cast<Uint32>(early * 1000));
    const double passed = sinceLast();
    last = SDL_GetPerformanceCounter();
    if (beforeFrame) beforeFrame();
    world.RunFrame(static_cast<float>(passed));
    SDL_RenderPresent(m_renderer);
  }
  world.GetStage().TellQuit();
  if (beforeFrame) beforeFrame();  // no frame follows, but whoever answers the world hears its last requests
  Speaker::Close();
  SetDrawing(nullptr);
}

}  // namespace Engine
