#include <benchmark/benchmark.h>

#include <cmath>

#include "allocations.h"
#include "core/scenes/spotlight.h"
#include "engine/clock.h"
#include "engine/draw/camera.h"
#include "engine/draw/drawing.h"
#include "engine/draw/painter.h"
#include "engine/draw/software_render_target.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "fixtures/skip_tutorial.h"
#include "lobby/deck/deck_panel.h"
#include "lobby/scene/main_scene.h"
#include "lobby/scene/page_swiper.h"
#include "lobby/shop/shop_panel.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "popups/progression/chest_info_popup.h"
#include "popups/progression/chest_unboxing_popup.h"
#include "popups/progression/viza_info_popup.h"
#include "popups/quests/achievement_popup.h"
#include "popups/quests/attendance_popup.h"
#include "popups/season/season_popup.h"
#include "popups/shop/package_popup.h"
#include "popups/shop/shop_deal_popup.h"
#include "popups/trophies/tier_popup.h"
#include "rules/time_helper.h"
#include "rules/towers/viza_type.h"
#include "services/embedded_services.h"
#include "widgets/pictures/viza_pool.h"

namespace Viza {
namespace {

/// A signed-in player in the lobby, which is drawn without a graphics card.
struct DrawnLobby {
  static constexpr float kFrameSeconds = 1 / 60.0f;

  explicit DrawnLobby(SDL_Point size = {608, 1080}) : target(size) {
    SetLogSink([](LogLevel, std::string_view) {});
    SetScreenSize({static_cast<float>(size.x), static_cast<float>(size.y)});
    services.Connect(world);
    SetDrawCallback([this] {
      painter.BeginFrame(kBackgroundColour);
      DrawWorld(painter);
    });
    world.GetStage().LoadScene("HomeScene");
    while (!IsLobbyReady()) RunFrame();
    // Prevents the attendance calendar from opening during a measurement.
    PlayerData::instance().attendance.nextRefreshTimestamp = TimeHelper::NowTimestamp() + 86'400;
  }
  ~DrawnLobby() { SetDrawCallback({}); }

  void RunFrame() {
    services.Step(m_now += 17, world.GetClock().UnixSeconds());
    world.RunFrame(kFrameSeconds);
    SkipTutorial();
  }
  /// Runs 1.5 seconds of game time, so that animations can end.
  void WaitForAnimations() {
    for (int i = 0; i < 90; ++i) RunFrame();
  }
  static bool IsLobbyReady() {
    const MainScene* scene = MainScene::Instance();
    return scene && scene->CanBeTouched();
  }

  EmbeddedServices services{{.content = ASSETS_SOURCE "/content", .logSink = [](auto, auto) {}}};
  World world{{.dataFolder = {}, .virtualUtc = 1'700'000'000}};
  World::Scope scope{world};
  SoftwareRenderTarget target;
  Painter painter{target};

 private:
  std::int64_t m_now = 0;
};

/// Measures how long a player waits for the lobby once their account is loaded. A frame counts as 1/60 s, or
/// more if it took longer.
void LobbyUntilItCanBeTouched(benchmark::State& state) {
  DrawnLobby lobby;
  for (auto _ : state) {
    lobby.world.GetStage().LoadScene("MainScene");
    double seconds = 0;
    do {
      const auto begin = std::chrono::steady_clock::now();
      lobby.RunFrame();
      const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - begin;
      seconds += std::max<double>(DrawnLobby::kFrameSeconds, taken.count());
    } while (!DrawnLobby::IsLobbyReady());
    state.SetIterationTime(seconds);
  }
}
BENCHMARK(LobbyUntilItCanBeTouched)->UseManualTime()->Unit(benchmark::kMillisecond);

void LobbyFrameAtRest(benchmark::State& state) {
  DrawnLobby lobby;
  lobby.WaitForAnimations();
  for (auto _ : state) lobby.RunFrame();
  state.counters["MB in use"] = MegabytesInUse();
}
BENCHMARK(LobbyFrameAtRest)->Unit(benchmark::kMillisecond);

void LobbyFrameWhileAPageTurns(benchmark::State& state) {
  DrawnLobby lobby;
  lobby.WaitForAnimations();
  int frame = 0;
  SceneObject& strip = lobby.world.GetStage().ActiveScene().GetHereOrBelow<PageSwiper>()->Object();
  const Vec2 rest = strip.LocalPosition();
  for (auto _ : state) {
    strip.SetLocalPosition({rest.x + static_cast<float>(++frame % 60) * 24, rest.y});
    lobby.RunFrame();
  }
}
BENCHMARK(LobbyFrameWhileAPageTurns)->Unit(benchmark::kMillisecond);

void ShopFrameWhileItScrolls(benchmark::State& state) {
  DrawnLobby lobby;
  lobby.WaitForAnimations();
  MainScene::Instance()->FocusPanelItem(PanelContentType::ShopSpecial);
  lobby.WaitForAnimations();
  ScrollView& scroll = *MainScene::Instance()->GetPanel<ShopPanel>()->Object().GetHereOrBelow<ScrollView>();
  int frame = 0;
  for (auto _ : state) {
    scroll.SetPosition(std::fmod(static_cast<float>(++frame) * 24, scroll.MaxPosition()));
    lobby.RunFrame();
  }
}
BENCHMARK(ShopFrameWhileItScrolls)->Unit(benchmark::kMillisecond);

void DeckFrameWhileItScrolls(benchmark::State& state) {
  DrawnLobby lobby;
  lobby.WaitForAnimations();
  std::vector<InventoryViza>& towers = PlayerData::instance().normalTowers;
  towers.clear();
  for (const VizaType type : VizaPool::GetCollectibleTypes()) towers.push_back({{type, 2, 0}, 40});
  MainScene::Instance()->GoToInventory();
  AuthManager::instance().InvokePlayerDataChanged();
  lobby.WaitForAnimations();
  ScrollView& scroll = *MainScene::Instance()->GetPanel<DeckPanel>()->Object().GetHereOrBelow<ScrollView>();
  int frame = 0;
  for (auto _ : state) {
    scroll.SetPosition(std::fmod(static_cast<float>(++frame) * 24, scroll.MaxPosition()));
    lobby.RunFrame();
  }
}
BENCHMARK(DeckFrameWhileItScrolls)->Unit(benchmark::kMillisecond);

/// Opens three chests in a large window. "slow ms" is the 99th percentile of the frame times, "MB more" the
/// additional memory in use.
void ChestFrameWhileItOpens(benchmark::State& state) {
  DrawnLobby lobby({1080, 1920});
  lobby.WaitForAnimations();
  const double before = MegabytesInUse();
  double most = 0;
  std::vector<double> frames;
  for (auto _ : state) {
    ChestUnboxingPopup& popup = Spotlight::sceneCommand()->OpenPopup<ChestUnboxingPopup>(
        [](ChestUnboxingPopup& shown) { shown.Preview(); });
    for (int frame = 0; frame < 1200; ++frame) {
      if (frame % 60 == 59) popup.OnNextPressed();
      const auto begin = std::chrono::steady_clock::now();
      lobby.RunFrame();
      const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begin;
      frames.push_back(taken.count());
    }
    most = std::max(most, MegabytesInUse());
    popup.Close();
    lobby.WaitForAnimations();
  }
  std::ranges::sort(frames);
  state.counters["slow ms"] = frames[frames.size() * 99 / 100];
  state.counters["MB more"] = most - before;
}
BENCHMARK(ChestFrameWhileItOpens)->Iterations(2)->Unit(benchmark::kMillisecond);

/// Measures the time until a popup is displayed. "first ms" is the first opening, which also loads the
/// popup's files.
template <class T>
void TimeToOpenPopup(benchmark::State& state, void (*fill)(T&)) {
  DrawnLobby lobby;
  lobby.WaitForAnimations();
  const auto open = [&] {
    const auto begin = std::chrono::steady_clock::now();
    T& popup = Spotlight::sceneCommand()->OpenPopup<T>(fill);
    lobby.world.RunFrame(DrawnLobby::kFrameSeconds);
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - begin;
    popup.Close();
    lobby.WaitForAnimations();
    return taken.count();
  };
  state.counters["first ms"] = 1'000 * open();
  for (auto _ : state) state.SetIterationTime(open());
}
#define POPUP(Class, fill)                                           \
  BENCHMARK_CAPTURE(TimeToOpenPopup, Class, +[](Class & popup) fill) \
      ->UseManualTime()                                              \
      ->Iterations(5)                                                \
      ->Unit(benchmark::kMillisecond)
POPUP(AchievementPopup, { popup.Setup(); });
POPUP(AttendancePopup, { popup.Setup(); });
POPUP(ChestInfoPopup, { popup.SetPopupAsQuoriChest(*PlayerData::instance().cardChest, {}, {}); });
POPUP(ChestUnboxingPopup, { popup.Preview(); });
POPUP(SeasonPopup, { popup.Bind(); });
POPUP(PackagePopup, { popup.Preview(); });
POPUP(ShopDealPopup, { popup.Preview(); });
POPUP(TierPopup, { popup.SetPopup(2, 3); });
POPUP(VizaInfoPopup, { popup.SetPopup(VizaType::Fire, true); });
#undef POPUP

}  // namespace
}  // namespace Viza
