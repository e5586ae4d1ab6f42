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
#include "engine/device/assets.h"
#include "engine/device/desktop_session.h"
#include "engine/device/preferences.h"
#include "engine/device/screen.h"
#include "engine/device/screen_saver.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/camera.h"
#include "engine/draw/drawing.h"
#include "engine/draw/gpu_render_target.h"
#include "engine/draw/painter.h"
#include "engine/draw/software_render_target.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/sound/speaker.h"
#include "engine/stage.h"
#include "engine/ui/input.h"
#include "engine/world.h"

namespace Engine {

/// Whether the environment names a display or a video driver. If it names neither, SDL may choose a driver
/// that draws invisibly.
static bool HasDisplay() {
  const auto isSet = [](const char* name) {
    const char* value = SDL_getenv(name);
    return value && *value;
  };
  return isSet("DISPLAY") || isSet("WAYLAND_DISPLAY") || isSet("SDL_VIDEODRIVER");
}
/// Whether SDL itself has chosen the driver that draws invisibly. It also does so if a display is set but
/// doesn't respond.
static bool IsUsingOffscreenFallback() {
  return !SDL_getenv("SDL_VIDEODRIVER") && SDL_strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0;
}

static bool IsOnWayland() { return SDL_strcmp(SDL_GetCurrentVideoDriver(), "wayland") == 0; }
static bool IsOnX11() { return SDL_strcmp(SDL_GetCurrentVideoDriver(), "x11") == 0; }

/// Sets the name for the task bar and the volume mixer.
static void SetApplicationName(const char* title) {
  SDL_setenv("SDL_VIDEO_X11_WMCLASS", title, false);
  SDL_setenv("SDL_VIDEO_WAYLAND_WMCLASS", title, false);
  SDL_SetHint(SDL_HINT_APP_NAME, title);
  SDL_SetHint(SDL_HINT_AUDIO_DEVICE_STREAM_NAME, title);
}

static SDL_Surface* WrapInSurface(Bitmap& pixels, std::uint32_t format) {
  return SDL_CreateRGBSurfaceWithFormatFrom(pixels.pixels.data(), pixels.width, pixels.height, 32,
                                            pixels.width * 4, format);
}

static void SetWindowIcon(SDL_Window* window) {
  std::optional<Bitmap> pixels = ReadPng(GetAssetFolders().built / "pictures/icon/die.png");
  if (!pixels) return;
  SDL_Surface* icon = WrapInSurface(*pixels, SDL_PIXELFORMAT_ARGB8888);
  SDL_SetWindowIcon(window, icon);
  SDL_FreeSurface(icon);
}

void ShowErrorMessage(const char* title, const char* message) {
  if (!HasDisplay()) return;
  // If the system's locale isn't installed or doesn't use UTF-8, SDL omits everything after the first letter
  // that isn't ASCII.
  SDL_setenv("LC_ALL", "C.UTF-8", true);
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title, message, nullptr);
}

/// Whether the machine has a graphics card. Without one, even trying to create a renderer would load a
/// compiler, which stays in memory.
static bool HasGraphicsCard() {
  constexpr std::array kDevices{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"};
  return std::ranges::any_of(kDevices, [](const char* file) { return std::filesystem::exists(file); });
}

/// Whether the graphics card is emulated with the processor, as in some virtual machines. Such a card paints
/// the whole frame each time; our software renderer paints only the changes.
static bool IsGraphicsCardEmulated(SDL_Renderer* renderer) {
  SDL_RendererInfo info{};
  if (SDL_GetRendererInfo(renderer, &info) == 0 && info.flags & SDL_RENDERER_SOFTWARE) return true;
  using GetString = const unsigned char*(unsigned);
  constexpr unsigned kRendererName = 0x1F01;
  const auto getString = reinterpret_cast<GetString*>(SDL_GL_GetProcAddress("glGetString"));
  const auto* name = getString ? reinterpret_cast<const char*>(getString(kRendererName)) : nullptr;
  return name && (std::strstr(name, "llvmpipe") || std::strstr(name, "softpipe"));
}

static constexpr std::string_view kWindowPlacementKey = "windowPlace";

/// Returns the area of a monitor that the desktop's panels don't cover.
static SDL_Rect UsableArea(int monitor) {
  SDL_Rect area{};
  // Some window managers report this area only for the first monitor, and an empty one for the others.
  if (SDL_GetDisplayUsableBounds(monitor, &area) != 0 || area.w <= 0 || area.h <= 0)
    SDL_GetDisplayBounds(monitor, &area);
  return area;
}

static WindowPlacement ChooseInitialPlacement() {
  std::vector<SDL_Rect> monitors;
  for (int i = 0; i < SDL_GetNumVideoDisplays(); ++i) monitors.push_back(UsableArea(i));
  return ChooseWindowPlacement(ReadJson<WindowPlacement>(Preferences::GetText(kWindowPlacementKey)),
                               monitors);
}

/// Shows an empty frame, because Wayland compositors place a window when they receive its first frame. If it
/// were in full screen by then, it would later return to a wrong size or position.
static void ShowEmptyFrame(SDL_Window* window, SDL_Renderer* renderer) {
  if (renderer) {
    SDL_RenderClear(renderer);
    SDL_RenderPresent(renderer);
  } else if (SDL_GetWindowSurface(window)) {
    SDL_UpdateWindowSurface(window);
  }
}

Window::Window(const char* title) {
  SetApplicationName(title);
  // Without this hint, only a part of a long text is shown while the player composes it with an input method.
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // SetScreenSleepAllowed() changes this
  if (!HasDisplay() || SDL_InitSubSystem(SDL_INIT_VIDEO)) throw NoDisplay();
  if (IsUsingOffscreenFallback()) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw NoDisplay();
  }
  // Without this hint, the tap that brings the window to the front is lost.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  const WindowPlacement placement = ChooseInitialPlacement();
  m_placementTracker = WindowPlacementTracker(placement);
  // Wayland ignores the position, but it must differ from the corner of the monitor on which the window
  // opens. Otherwise SDL wouldn't send the SDL_WINDOWEVENT_MOVED that reports the monitor.
  const int x = IsOnWayland() ? SDL_WINDOWPOS_CENTERED : placement.x;
  const int y = IsOnWayland() ? SDL_WINDOWPOS_CENTERED : placement.y;
  const auto createWindow = [&](Uint32 density) {
    // The window is hidden until it is complete, because creating a renderer can replace it.
    m_window = SDL_CreateWindow(title, x, y, placement.width, placement.height,
                                SDL_WINDOW_RESIZABLE | SDL_WINDOW_HIDDEN | density);
    if (m_window) SetWindowIcon(m_window);
  };
  const bool hasGraphicsCard = HasGraphicsCard();
  createWindow(hasGraphicsCard ? SDL_WINDOW_ALLOW_HIGHDPI : 0);
  if (m_window && hasGraphicsCard) m_renderer = SDL_CreateRenderer(m_window, -1, 0);
  if (m_renderer && (IsGraphicsCardEmulated(m_renderer) || !GpuRenderTarget::IsSupported(m_renderer))) {
    // The processor will paint, because the graphics card is emulated or unsuitable. At the full resolution
    // of a high-density display, that takes too long. So the window is opened again at a lower resolution.
    SDL_DestroyRenderer(std::exchange(m_renderer, nullptr));
    SDL_DestroyWindow(m_window);
    createWindow(0);
  }
  // Without this hint, SDL would show our pixels through the graphics card, even if it is emulated. On
  // Wayland, SDL can't show them in any other way.
  if (IsOnX11()) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  // On displays with ten bits per colour, SDL can't create a window surface. It then needs a renderer, even
  // if the graphics card is emulated.
  if (m_window && !m_renderer && !SDL_GetWindowSurface(m_window))
    m_renderer = SDL_CreateRenderer(m_window, -1, SDL_RENDERER_ACCELERATED);
  if (!m_window || (!m_renderer && !SDL_GetWindowSurface(m_window)))
    throw std::runtime_error(std::string("Can't open a window: ") + SDL_GetError());
  SDL_SetWindowMinimumSize(m_window, kMinWindowWidth, kMinWindowHeight);
  SDL_ShowWindow(m_window);
  if (placement.isFullScreen || placement.isMaximised) ShowEmptyFrame(m_window, m_renderer);
  if (placement.isFullScreen)
    ToggleFullScreen();
  else if (placement.isMaximised)  // some Wayland compositors refuse this while the window is hidden
    SDL_MaximizeWindow(m_window);
  if (m_renderer) {
    m_target = std::make_unique<GpuRenderTarget>(m_renderer);
  } else {
    auto softwareTarget = std::make_unique<SoftwareRenderTarget>(SDL_Point{1, 1});
    m_softwareTarget = softwareTarget.get();
    m_target = std::move(softwareTarget);
  }
  m_painter = std::make_unique<Painter>(*m_target);
}

Window::~Window() {
  m_painter.reset();
  m_target.reset();
  if (m_isXServerLost) return;
  StopHandlingXServerLoss(m_window);
  SetScreenSleepAllowed(true, Id());  // must run before the window is destroyed
  if (m_renderer) SDL_DestroyRenderer(m_renderer);
  SDL_DestroyWindow(m_window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

std::uint32_t Window::Id() const { return SDL_GetWindowID(m_window); }

static bool IsFullScreenKey(const SDL_Event& event) {
  if (event.type != SDL_KEYDOWN) return false;
  const SDL_Keysym& key = event.key.keysym;
  const bool isEnter = key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER;
  return key.sym == SDLK_F11 || (isEnter && key.mod & KMOD_ALT);
}

void Window::ToggleFullScreen() {
  const bool isSdlFullScreen = SDL_GetWindowFlags(m_window) & SDL_WINDOW_FULLSCREEN;
  if (isSdlFullScreen || (IsOnX11() && ReadWindowPlacement(m_window).isFullScreen)) {
    // SDL can only end full screen that it has started itself. If the window manager has started it, SDL
    // starts it again first.
    if (!isSdlFullScreen) SDL_SetWindowFullscreen(m_window, SDL_WINDOW_FULLSCREEN_DESKTOP);
    SDL_SetWindowFullscreen(m_window, 0);
    if (m_placementTracker.Placement().isMaximised) SDL_MaximizeWindow(m_window);
  } else {
    // Without this call, SDL would give a maximised window a wrong size when it leaves full screen. Some
    // compositors then close the game's connection.
    if (IsOnWayland()) SDL_RestoreWindow(m_window);
    SDL_SetWindowFullscreen(m_window, SDL_WINDOW_FULLSCREEN_DESKTOP);
  }
}

void Window::ShrinkToMonitor(bool mayBeDragged) {
  const SDL_Rect monitor = UsableArea(SDL_GetWindowDisplayIndex(m_window));
  const std::optional<WindowPlacement> fitting =
      m_monitorFit.TakeSmallerPlacement(ReadWindowPlacement(m_window), monitor);
  if (!fitting) return;
  // Some compositors keep the top edge where it is, perhaps above the monitor, until the window is shown
  // again. Hiding it would interrupt a player who is dragging it.
  if (!mayBeDragged) SDL_HideWindow(m_window);
  SDL_SetWindowSize(m_window, fitting->width, fitting->height);
  if (!mayBeDragged) SDL_ShowWindow(m_window);
}

void Window::SaveAndReportWindowState(std::uint32_t milliseconds) {
  const Uint32 flags = SDL_GetWindowFlags(m_window);
  const bool isVisible = !(flags & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
  ReportWindowState({.isVisible = isVisible, .hasFocus = (flags & SDL_WINDOW_INPUT_FOCUS) != 0});
  if (!isVisible) return;  // SDL doesn't report whether an invisible window is maximised
  m_placementTracker.Update(ReadWindowPlacement(m_window), milliseconds);
  Preferences::SetText(kWindowPlacementKey, WriteJson(m_placementTracker.Placement()));
}

void Window::ProcessEvents(World& world) {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (onEvent) onEvent(event);
    if (IsFullScreenKey(event)) {
      if (event.key.repeat == 0) ToggleFullScreen();
      continue;
    }
    AddEventToInput(event, NextInput());
    if (event.type == SDL_TEXTEDITING_EXT) SDL_free(event.editExt.text);
    if (event.type == SDL_AUDIODEVICEREMOVED && !event.adevice.iscapture && event.adevice.which != 0)
      if (Speaker* speaker = Speaker::Current()) speaker->OnDeviceLost();
    if (event.type == SDL_RENDER_DEVICE_RESET && m_renderer) {  // the graphics card has lost all textures
      m_painter.reset();
      m_target = std::make_unique<GpuRenderTarget>(m_renderer);
      m_painter = std::make_unique<Painter>(*m_target);
    }
    Stage& stage = world.GetStage();
    if (event.type == SDL_QUIT) stage.Quit();
    if (event.type != SDL_WINDOWEVENT) continue;
    m_painter->ForgetLastFrame();
    SaveAndReportWindowState(event.window.timestamp);
    switch (event.window.event) {
      case SDL_WINDOWEVENT_FOCUS_GAINED:
        SetVsync(true);
        // Sent on the next frame, when the world's clocks are up to date.
        world.Post([] { World::Current().GetStage().NotifyFocusChanged(true); });
        break;
      case SDL_WINDOWEVENT_FOCUS_LOST:
        SetVsync(false);
        stage.NotifyFocusChanged(false);
        break;
      case SDL_WINDOWEVENT_MOVED:
        if (!IsOnWayland()) break;  // on Wayland, this event means that the window has entered a monitor
        m_monitorFit.OnMonitorEntered();
        ShrinkToMonitor(std::exchange(m_hasEnteredMonitor, true));
        break;
      case SDL_WINDOWEVENT_SIZE_CHANGED:  // the window may have left full screen
        ShrinkToMonitor(false);
        break;
      case SDL_WINDOWEVENT_CLOSE:
        TryQuit(stage, event.window.timestamp);
        break;
      default:
        break;
    }
  }
}

/// Quits, unless `confirmClose` returns false because the player has to answer a question first. In that
/// case, further attempts to close the window are ignored for half a second, so that the player can read the
/// question.
void Window::TryQuit(Stage& stage, std::uint32_t milliseconds) {
  constexpr std::uint32_t kMinReadingMilliseconds = 500;
  if (m_closeRefusedAt && milliseconds - *m_closeRefusedAt < kMinReadingMilliseconds) return;
  bool closes = true;
  if (confirmClose) CatchAndLog("closing the window", [&] { closes = confirmClose(); });
  if (closes) return stage.Quit();
  m_closeRefusedAt = milliseconds;
  BringToFront(m_window);
}

/// Uses vsync only while the window has the focus. A covered window may be drawn once a second, or never,
/// which would block the game.
void Window::SetVsync(bool isEnabled) {
  if (m_renderer) SDL_RenderSetVSync(m_renderer, isEnabled);
}

void Window::SetPaused(World& world, bool isPaused) {
  if (std::exchange(m_isPaused, isPaused) == isPaused) return;
  if (isPaused) {
    world.GetStage().NotifyPauseChanged(true);
  } else {
    // Sent on the next frame, when the world's clocks include the pause.
    world.Post([] { World::Current().GetStage().NotifyPauseChanged(false); });
  }
  Speaker& speaker = *Speaker::Current();
  speaker.SetPaused(isPaused);
  if (!isPaused) speaker.EnsureDevice();
}

/// Returns the width of a painted pixel, in pixels of the screen. It is more than 1 in large windows, so that
/// the processor has less to paint.
static int Enlargement(const SDL_Surface& surface) {
  constexpr int kMaxPaintedPixels = 5'000'000;
  int times = 1;
  while (surface.w / times * (surface.h / times) > kMaxPaintedPixels) ++times;
  return times;
}

void Window::UpdateRenderSize() {
  if (const SDL_Surface* surface = m_softwareTarget ? SDL_GetWindowSurface(m_window) : nullptr) {
    m_enlargement = Enlargement(*surface);
    m_softwareTarget->Resize(
        {(surface->w + m_enlargement - 1) / m_enlargement, (surface->h + m_enlargement - 1) / m_enlargement});
  }
  const SDL_Point size = m_target->Size();
  SetScreenSize({static_cast<float>(size.x), static_cast<float>(size.y)});
}

bool Window::HasFocus() const { return SDL_GetWindowFlags(m_window) & SDL_WINDOW_INPUT_FOCUS; }

void Window::WaitForFrame(World& world) {
  // Any event, such as getting the focus, ends this wait.
  if (canRunSlowlyUnfocused && !HasFocus() && canRunSlowlyUnfocused()) SDL_WaitEventTimeout(nullptr, 50);

  SDL_DisplayMode display{};  // read again, because the window may have been moved to another display
  SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(m_window), 0), &display);
  m_pacing.AdaptToDisplay(display.refresh_rate, world.GetClock().targetFrameRate, m_renderer && HasFocus());
  std::this_thread::sleep_for(std::chrono::duration<double>(m_pacing.ScheduleFrame(now())));
}

void Window::Present() {
  if (m_renderer) {
    SDL_RenderPresent(m_renderer);
    m_pacing.OnPresented();
    while (m_pacing.NeedsRepeat(now())) {
      m_painter->RepaintAll();
      SDL_RenderPresent(m_renderer);
      m_pacing.OnPresented();
    }
    return;
  }
  std::vector<SDL_Rect> areas = m_painter->PaintedAreas();
  if (areas.empty()) return;  // otherwise SDL would wait for the display
  SDL_Surface* paintedSurface = WrapInSurface(m_softwareTarget->GetBitmap(), SDL_PIXELFORMAT_RGB888);
  SDL_Surface* surface = SDL_GetWindowSurface(m_window);
  for (SDL_Rect& area : areas) {
    SDL_Rect from = area;
    area = {from.x * m_enlargement, from.y * m_enlargement, from.w * m_enlargement, from.h * m_enlargement};
    SDL_BlitScaled(paintedSurface, &from, surface, &area);
  }
  SDL_FreeSurface(paintedSurface);
  SDL_UpdateWindowSurfaceRects(m_window, areas.data(), static_cast<int>(areas.size()));
}

static double SecondsIncludingSleep() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

/// In seconds. If the game is paused for longer, the audio device is released. After a shorter pause, all
/// sounds continue. Releasing the device can block for two seconds. That doesn't harm a battle's connection,
/// because the game has already given it up by then.
static constexpr double kMaxPauseWithAudioSeconds = 10;

void Window::Run(World& world) {
  const World::Scope scope(world);
  InstallSessionEndHandlers(m_window, m_isXServerLost);
  SetDrawCallback([this] {
    m_painter->BeginFrame(kBackgroundColour);
    DrawWorld(*m_painter);
  });
  if (!Speaker::Open()) LogWarning("No sound device found, so the game is silent");
  if (!now) now = SecondsIncludingSleep;
  double lastFrameAt = now();
  const auto secondsSinceLastFrame = [&] { return now() - lastFrameAt; };
  double secondsSinceSpeakerCheck = 0;  // seconds since the last search for a sound device
  while (!world.GetStage().IsQuitting()) {
    if (m_isPaused)
      SDL_WaitEventTimeout(nullptr, 500);
    else
      WaitForFrame(world);
    ProcessEvents(world);
    const bool isMinimised = SDL_GetWindowFlags(m_window) & SDL_WINDOW_MINIMIZED;
    SetPaused(world, isMinimised && !(runsWhenMinimised && runsWhenMinimised()));
    UpdateTextInput();
    if (m_isPaused) {
      if (secondsSinceLastFrame() > kMaxPauseWithAudioSeconds) Speaker::Current()->ReleaseDevice();
      if (whileFramesPaused) whileFramesPaused(secondsSinceLastFrame());
      continue;
    }
    CorrectMouseButton(m_window);
    UpdateRenderSize();

    const double frameSeconds = secondsSinceLastFrame();
    lastFrameAt = now();
    // The sound server may start or restart later than the game.
    if ((secondsSinceSpeakerCheck += frameSeconds) > 5) {
      secondsSinceSpeakerCheck = 0;
      Speaker::Current()->EnsureDevice();
    }
    if (beforeFrame) beforeFrame();
    world.RunFrame(static_cast<float>(frameSeconds));
    Present();
  }
  world.GetStage().NotifyQuit();
  if (beforeFrame) beforeFrame();  // an embedded server processes the last requests
  Preferences::Save();             // the desktop session may end before the world does
  Speaker::Close();
  SetDrawCallback(nullptr);
}

}  // namespace Engine
