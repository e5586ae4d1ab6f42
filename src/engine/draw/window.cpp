#include "engine/draw/window.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <filesystem>
#include <string>

#include "engine/clock.h"
#include "engine/draw/camera.h"
#include "engine/draw/card_sheet.h"
#include "engine/draw/drawing.h"
#include "engine/draw/painter.h"
#include "engine/draw/pixel_sheet.h"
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

void ShowLastWords(const char* title, const char* words) {
  if (HasDisplay()) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title, words, nullptr);
}

/// Merely to ask for a card's renderer where there is none loads a compiler, which stays in memory.
static bool HasCard() {
  constexpr std::array kDevices{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"};
  return std::ranges::any_of(kDevices, [](const char* file) { return std::filesystem::exists(file); });
}

/// Some virtual machines have a device for graphics, but their card is made of the processor. It paints all
/// of each frame; our software renderer only what has changed.
static bool IsCardPretended(SDL_Renderer* renderer) {
  SDL_RendererInfo info{};
  if (SDL_GetRendererInfo(renderer, &info) == 0 && info.flags & SDL_RENDERER_SOFTWARE) return true;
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
  if (m_renderer && IsCardPretended(m_renderer)) SDL_DestroyRenderer(std::exchange(m_renderer, nullptr));
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // or our pixels would pass through that card
  if (!m_window || (!m_renderer && !SDL_GetWindowSurface(m_window)))
    throw std::runtime_error(std::string("The window does not open: ") + SDL_GetError());
  if (m_renderer) {
    m_sheet = std::make_unique<CardSheet>(m_renderer);
  } else {
    auto pixels = std::make_unique<PixelSheet>(SDL_Point{1, 1});
    m_pixels = pixels.get();
    m_sheet = std::move(pixels);
  }
  m_painter = std::make_unique<Painter>(*m_sheet);
}

Window::~Window() {
  m_painter.reset();
  m_sheet.reset();
  if (m_renderer) SDL_DestroyRenderer(m_renderer);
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

void Window::FitSheet() {
  if (const SDL_Surface* surface = m_pixels ? SDL_GetWindowSurface(m_window) : nullptr)
    m_pixels->Resize({surface->w, surface->h});
  const SDL_Point size = m_sheet->Size();
  SetScreenSize({static_cast<float>(size.x), static_cast<float>(size.y)});
}

void Window::Show() {
  if (m_renderer) return SDL_RenderPresent(m_renderer);
  Bitmap& pixels = m_pixels->Pixels();
  SDL_Surface* own = SDL_CreateRGBSurfaceWithFormatFrom(pixels.pixels.data(), pixels.width, pixels.height, 32,
                                                        pixels.width * 4, SDL_PIXELFORMAT_RGB888);
  const std::vector<SDL_Rect>& areas = m_painter->Painted();
  SDL_Surface* surface = SDL_GetWindowSurface(m_window);
  for (SDL_Rect area : areas) SDL_BlitSurface(own, &area, surface, &area);
  SDL_FreeSurface(own);
  SDL_UpdateWindowSurfaceRects(m_window, areas.data(), static_cast<int>(areas.size()));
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
    FitSheet();

    // A screen that is quicker than the game, or that never waits, must not drive it faster.
    const double early = 1.0 / world.GetClock().targetFrameRate - 0.002 - sinceLast();
    if (early > 0) SDL_Delay(static_cast<Uint32>(early * 1000));
    const double passed = sinceLast();
    last = SDL_GetPerformanceCounter();
    if (beforeFrame) beforeFrame();
    world.RunFrame(static_cast<float>(passed));
    Show();
  }
  world.GetStage().TellQuit();
  if (beforeFrame) beforeFrame();  // no frame follows, but whoever answers the world hears its last requests
  Speaker::Close();
  SetDrawing(nullptr);
}

}  // namespace Engine
