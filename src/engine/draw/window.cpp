#include "engine/draw/window.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <string>
#include <thread>

#include "engine/clock.h"
#include "engine/device/desktop_session.h"
#include "engine/device/preferences.h"
#include "engine/device/screen.h"
#include "engine/device/screen_saver.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/camera.h"
#include "engine/draw/card_sheet.h"
#include "engine/draw/drawing.h"
#include "engine/draw/painter.h"
#include "engine/draw/pixel_sheet.h"
#include "engine/json.h"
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
/// Where a display is named that does not answer, SDL chooses such a driver all the same.
static bool IsUnseen() {
  return !SDL_getenv("SDL_VIDEODRIVER") && SDL_strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0;
}

static bool IsOnWayland() { return SDL_strcmp(SDL_GetCurrentVideoDriver(), "wayland") == 0; }
static bool IsOnX11() { return SDL_strcmp(SDL_GetCurrentVideoDriver(), "x11") == 0; }

/// The name for the task bar and the volume mixer, which would else show the program's file.
static void TellName(const char* title) {
  SDL_setenv("SDL_VIDEO_X11_WMCLASS", title, false);
  SDL_setenv("SDL_VIDEO_WAYLAND_WMCLASS", title, false);
  SDL_SetHint(SDL_HINT_APP_NAME, title);
  SDL_SetHint(SDL_HINT_AUDIO_DEVICE_STREAM_NAME, title);
}

static SDL_Surface* SurfaceOver(Bitmap& pixels, std::uint32_t format) {
  return SDL_CreateRGBSurfaceWithFormatFrom(pixels.pixels.data(), pixels.width, pixels.height, 32,
                                            pixels.width * 4, format);
}

static void ShowIcon(SDL_Window* window) {
  std::optional<Bitmap> pixels = ReadPng(ASSETS_BUILT "/pictures/icon/die.png");
  if (!pixels) return;
  SDL_Surface* icon = SurfaceOver(*pixels, SDL_PIXELFORMAT_ARGB8888);
  SDL_SetWindowIcon(window, icon);
  SDL_FreeSurface(icon);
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

static constexpr std::string_view kPlaceKey = "windowPlace";

/// The area of a monitor without panels.
static SDL_Rect UsableArea(int monitor) {
  SDL_Rect area{};
  // Some window managers tell it for the first monitor only; then it is empty for the others.
  if (SDL_GetDisplayUsableBounds(monitor, &area) != 0 || area.w <= 0 || area.h <= 0)
    SDL_GetDisplayBounds(monitor, &area);
  return area;
}

static WindowPlace OpeningPlace() {
  std::vector<SDL_Rect> monitors;
  for (int i = 0; i < SDL_GetNumVideoDisplays(); ++i) monitors.push_back(UsableArea(i));
  return ChooseWindowPlace(ReadJson<WindowPlace>(Preferences::GetText(kPlaceKey)), monitors);
}

/// Wayland compositors place a window when they receive its first frame. If it is in full screen by then, it
/// later returns to a normal size or position that is wrong.
static void ShowEmptyFrame(SDL_Window* window, SDL_Renderer* renderer) {
  if (renderer) {
    SDL_RenderClear(renderer);
    SDL_RenderPresent(renderer);
  } else if (SDL_GetWindowSurface(window)) {
    SDL_UpdateWindowSurface(window);
  }
}

Window::Window(const char* title) {
  TellName(title);
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else only the end of a long text is seen
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");    // until the window has the focus
  if (!HasDisplay() || SDL_InitSubSystem(SDL_INIT_VIDEO)) throw NoDisplay();
  if (IsUnseen()) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw NoDisplay();
  }
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // else the tap that brings the window forward is lost
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  const WindowPlace place = OpeningPlace();
  m_place = WindowPlaceTracker(place);
  // The position has no effect on Wayland. But if it is the corner of the monitor on which the window opens,
  // SDL doesn't report that monitor.
  const int x = IsOnWayland() ? SDL_WINDOWPOS_CENTERED : place.x;
  const int y = IsOnWayland() ? SDL_WINDOWPOS_CENTERED : place.y;
  const auto open = [&](Uint32 density) {
    // Hidden until it is complete, because creating a renderer can replace it.
    m_window = SDL_CreateWindow(title, x, y, place.width, place.height,
                                SDL_WINDOW_RESIZABLE | SDL_WINDOW_HIDDEN | density);
    if (m_window) ShowIcon(m_window);
  };
  const bool mayHaveCard = HasCard();
  open(mayHaveCard ? SDL_WINDOW_ALLOW_HIGHDPI : 0);
  if (m_window && mayHaveCard) m_renderer = SDL_CreateRenderer(m_window, -1, 0);
  if (m_renderer && (IsCardPretended(m_renderer) || !CardSheet::IsFit(m_renderer))) {
    // Without a card, the full resolution of a high-density display takes too long. After the restart, the
    // new window has the same ID as this one.
    SDL_DestroyRenderer(std::exchange(m_renderer, nullptr));
    SDL_DestroyWindow(m_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    open(0);
  }
  // Or our pixels would pass through that card. Wayland knows no other way.
  if (IsOnX11()) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  // Where a colour has ten bits, SDL knows no other way than a card, be it a pretended one.
  if (m_window && !m_renderer && !SDL_GetWindowSurface(m_window))
    m_renderer = SDL_CreateRenderer(m_window, -1, SDL_RENDERER_ACCELERATED);
  if (!m_window || (!m_renderer && !SDL_GetWindowSurface(m_window)))
    throw std::runtime_error(std::string("The window does not open: ") + SDL_GetError());
  SDL_SetWindowMinimumSize(m_window, kMinWindowWidth, kMinWindowHeight);
  SDL_ShowWindow(m_window);
  if (place.isFullScreen || place.isMaximised) ShowEmptyFrame(m_window, m_renderer);
  if (place.isFullScreen)
    ToggleFullScreen();
  else if (place.isMaximised)  // not earlier: some Wayland compositors refuse it while the window is hidden
    SDL_MaximizeWindow(m_window);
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
  if (m_isServerLost) return;
  LeaveSession(m_window);
  LetScreenSleep(true);  // needs the connection that SDL closes below
  if (m_renderer) SDL_DestroyRenderer(m_renderer);
  SDL_DestroyWindow(m_window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

static bool IsFullScreenKey(const SDL_Event& event) {
  if (event.type != SDL_KEYDOWN) return false;
  const SDL_Keysym& key = event.key.keysym;
  const bool isEnter = key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER;
  return key.sym == SDLK_F11 || (isEnter && key.mod & KMOD_ALT);
}

void Window::ToggleFullScreen() {
  const bool isKnown = SDL_GetWindowFlags(m_window) & SDL_WINDOW_FULLSCREEN;
  if (isKnown || (IsOnX11() && ReadWindowPlace(m_window).isFullScreen)) {
    // SDL can only end full screen that it has started itself, not the window manager.
    if (!isKnown) SDL_SetWindowFullscreen(m_window, SDL_WINDOW_FULLSCREEN_DESKTOP);
    SDL_SetWindowFullscreen(m_window, 0);
    if (m_place.Place().isMaximised) SDL_MaximizeWindow(m_window);
  } else {
    // SDL gives a maximised window a wrong size when it leaves full screen, and some compositors then close
    // the game's connection.
    if (IsOnWayland()) SDL_RestoreWindow(m_window);
    SDL_SetWindowFullscreen(m_window, SDL_WINDOW_FULLSCREEN_DESKTOP);
  }
}

void Window::FitMonitor(bool isMoving) {
  const SDL_Rect monitor = UsableArea(SDL_GetWindowDisplayIndex(m_window));
  const std::optional<WindowPlace> fitting = m_monitorFit.Shrink(ReadWindowPlace(m_window), monitor);
  if (!fitting) return;
  // Some compositors keep the top edge where it is, perhaps above the monitor, until the window is shown
  // again. Hiding it would interrupt a player who is dragging it.
  if (!isMoving) SDL_HideWindow(m_window);
  SDL_SetWindowSize(m_window, fitting->width, fitting->height);
  if (!isMoving) SDL_ShowWindow(m_window);
}

void Window::FollowState(std::uint32_t milliseconds) {
  const Uint32 flags = SDL_GetWindowFlags(m_window);
  const bool isVisible = !(flags & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
  SetWindowState({.isVisible = isVisible, .hasFocus = (flags & SDL_WINDOW_INPUT_FOCUS) != 0});
  if (!isVisible) return;  // SDL then doesn't tell whether it is maximised
  m_place.Follow(ReadWindowPlace(m_window), milliseconds);
  Preferences::SetText(kPlaceKey, WriteJson(m_place.Place()));
}

void Window::ReadEvents(World& world) {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (onEvent) onEvent(event);
    if (IsFullScreenKey(event)) {
      if (event.key.repeat == 0) ToggleFullScreen();
      continue;
    }
    ReadEvent(event, NextInput());
    if (event.type == SDL_TEXTEDITING_EXT) SDL_free(event.editExt.text);
    if (event.type == SDL_AUDIODEVICEREMOVED && !event.adevice.iscapture && event.adevice.which != 0)
      if (Speaker* speaker = Speaker::Current()) speaker->LoseDevice();
    if (event.type == SDL_RENDER_DEVICE_RESET && m_renderer) {  // the card has lost all pictures
      m_painter.reset();
      m_sheet = std::make_unique<CardSheet>(m_renderer);
      m_painter = std::make_unique<Painter>(*m_sheet);
    }
    Stage& stage = world.GetStage();
    if (event.type == SDL_QUIT) stage.Quit();
    if (event.type != SDL_WINDOWEVENT) continue;
    m_painter->Forget();
    FollowState(event.window.timestamp);
    switch (event.window.event) {
      case SDL_WINDOWEVENT_FOCUS_GAINED:
        WaitForScreen(true);
        world.Post([] { World::Current().GetStage().TellFocus(true); });  // as with the end of a pause
        break;
      case SDL_WINDOWEVENT_FOCUS_LOST:
        WaitForScreen(false);
        stage.TellFocus(false);
        break;
      case SDL_WINDOWEVENT_MOVED:
        if (!IsOnWayland()) break;  // where it means that the window is on another monitor
        m_monitorFit.EnterMonitor();
        FitMonitor(std::exchange(m_hasMonitor, true));
        break;
      case SDL_WINDOWEVENT_SIZE_CHANGED:  // perhaps because it has left full screen
        FitMonitor(false);
        break;
      case SDL_WINDOWEVENT_CLOSE:
        Close(stage, event.window.timestamp);
        break;
      default:
        break;
    }
  }
}

/// Ignores a double click and a repeated key: the player hasn't read the question yet.
void Window::Close(Stage& stage, std::uint32_t milliseconds) {
  constexpr std::uint32_t kUnread = 500;
  if (m_keptOpenAt && milliseconds - *m_keptOpenAt < kUnread) return;
  bool closes = true;
  if (mayClose) Guard("closing the window", [&] { closes = mayClose(); });
  if (closes) return stage.Quit();
  m_keptOpenAt = milliseconds;
  BringForward(m_window);
}

/// A window that others cover may be drawn once a second, or never: the game waits only for a screen that
/// somebody looks at, and goes by its own clock otherwise.
void Window::WaitForScreen(bool isLookedAt) {
  if (m_renderer) SDL_RenderSetVSync(m_renderer, isLookedAt);
}

void Window::Minimise(World& world, bool isMinimised) {
  if (std::exchange(m_minimised, isMinimised) == isMinimised) return;
  if (isMinimised) {
    world.GetStage().TellPaused(true);
  } else {
    // On the next frame: its clocks know how long the pause was.
    world.Post([] { World::Current().GetStage().TellPaused(false); });
  }
  Speaker& speaker = *Speaker::Current();
  speaker.SetPaused(isMinimised);
  if (!isMinimised) speaker.LookForDevice();
}

/// The processor paints no more than this; on larger screens each pixel is shown several times.
static int Enlargement(const SDL_Surface& surface) {
  constexpr int kMost = 5'000'000;
  int times = 1;
  while (surface.w / times * (surface.h / times) > kMost) ++times;
  return times;
}

void Window::FitSheet() {
  if (const SDL_Surface* surface = m_pixels ? SDL_GetWindowSurface(m_window) : nullptr) {
    m_enlargement = Enlargement(*surface);
    m_pixels->Resize(
        {(surface->w + m_enlargement - 1) / m_enlargement, (surface->h + m_enlargement - 1) / m_enlargement});
  }
  const SDL_Point size = m_sheet->Size();
  SetScreenSize({static_cast<float>(size.x), static_cast<float>(size.y)});
}

bool Window::HasFocus() const { return SDL_GetWindowFlags(m_window) & SDL_WINDOW_INPUT_FOCUS; }

void Window::WaitForFrame(World& world) {
  // Ends with the first event, such as the focus.
  if (canRest && !HasFocus() && canRest()) SDL_WaitEventTimeout(nullptr, 50);

  SDL_DisplayMode display{};  // the window may have been moved to another one
  SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(m_window), 0), &display);
  m_pacing.Adapt(display.refresh_rate, world.GetClock().targetFrameRate, m_renderer && HasFocus());
  std::this_thread::sleep_for(std::chrono::duration<double>(m_pacing.Begin(now())));
}

void Window::Show() {
  if (m_renderer) {
    SDL_RenderPresent(m_renderer);
    while (m_pacing.ShouldPresentAgain(now())) {
      m_painter->PaintAgain();
      SDL_RenderPresent(m_renderer);
    }
    return;
  }
  std::vector<SDL_Rect> areas = m_painter->Painted();
  if (areas.empty()) return;  // else SDL would wait for the display
  SDL_Surface* own = SurfaceOver(m_pixels->Pixels(), SDL_PIXELFORMAT_RGB888);
  SDL_Surface* surface = SDL_GetWindowSurface(m_window);
  for (SDL_Rect& area : areas) {
    SDL_Rect from = area;
    area = {from.x * m_enlargement, from.y * m_enlargement, from.w * m_enlargement, from.h * m_enlargement};
    SDL_BlitScaled(own, &from, surface, &area);
  }
  SDL_FreeSurface(own);
  SDL_UpdateWindowSurfaceRects(m_window, areas.data(), static_cast<int>(areas.size()));
}

static double SecondsWithSleep() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

/// Seconds, after which all sounds still go on. To give the device back may take two more, in which nobody
/// keeps a battle's connection: by then the game has given that up.
static constexpr double kShortLookElsewhere = 10;

void Window::Run(World& world) {
  const World::Scope scope(world);
  FollowSession(m_window, m_isServerLost);
  SetDrawing([this] {
    m_painter->BeginFrame(kNight);
    DrawWorld(*m_painter);
  });
  if (!Speaker::Open()) LogWarning("No sound device: the game is silent");
  if (!now) now = SecondsWithSleep;
  double last = now();
  const auto sinceLast = [&] { return now() - last; };
  double soundWasSought = 0;  // seconds since
  while (!world.GetStage().Quits()) {
    if (m_minimised)
      SDL_WaitEventTimeout(nullptr, 500);
    else
      WaitForFrame(world);
    ReadEvents(world);
    const bool isMinimised = SDL_GetWindowFlags(m_window) & SDL_WINDOW_MINIMIZED;
    Minimise(world, isMinimised && !(runsMinimised && runsMinimised()));
    ServeKeyboard();
    if (m_minimised) {  // nobody looks: the game rests, as on a phone
      if (sinceLast() > kShortLookElsewhere) Speaker::Current()->Rest();
      if (whileMinimised) whileMinimised(sinceLast());
      continue;
    }
    ServeMouse(m_window);
    FitSheet();

    const double passed = sinceLast();
    last = now();
    if ((soundWasSought += passed) > 5) {  // its server may start later than the game, or again
      soundWasSought = 0;
      Speaker::Current()->LookForDevice();
    }
    if (beforeFrame) beforeFrame();
    world.RunFrame(static_cast<float>(passed));
    Show();
  }
  world.GetStage().TellQuit();
  if (beforeFrame) beforeFrame();  // no frame follows, but whoever answers the world hears its last requests
  Preferences::Save();             // the desktop session may end before the world does
  Speaker::Close();
  SetDrawing(nullptr);
}

}  // namespace Engine
