#include <benchmark/benchmark.h>

#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/drawing.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/draw/painter.h"
#include "engine/draw/snapshot.h"
#include "engine/draw/software_render_target.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/world.h"
#include "services/embedded_services.h"

namespace Engine {

/// Fills the screen with small objects: every tenth is a text, the others are images.
static void AddObjects(int count) {
  SceneObject& canvas = World::Current().GetStage().ActiveScene().AddChild("Canvas");
  canvas.Add<Canvas>();
  for (int i = 0; i < count; ++i) {
    SceneObject& object = canvas.AddChild("Object");
    object.SetSize({60, 60});
    object.SetLocalPosition({static_cast<float>(i % 25) * 40 - 500, static_cast<float>(i / 25) * 40 - 800});
    if (i % 10) {
      object.Add<Image>().sprite = "tower/fire";
    } else {
      object.Add<Label>().text = std::to_string(i);
    }
  }
}

/// Starts the game with its own server and draws its first picture, without opening a window.
static void StartToFirstFrame(benchmark::State& state) {
  for (auto _ : state) {
    Viza::EmbeddedServices services({.content = ASSETS_SOURCE "/content", .logSink = [](auto, auto) {}});
    World world;
    services.Connect(world);
    const World::Scope scope(world);
    SetLogSink([](LogLevel, std::string_view) {});
    SetScreenSize({608, 1080});
    world.GetStage().LoadScene("HomeScene");
    for (int frame = 0; frame < 2; ++frame) world.RunFrame(0.016f);  // the first frame loads the scene
    benchmark::DoNotOptimize(DrawSnapshot());
  }
}
BENCHMARK(StartToFirstFrame)->Unit(benchmark::kMillisecond);

static void ThousandObjectsMadeAndDestroyed(benchmark::State& state) {
  World world;
  const World::Scope scope(world);
  for (auto _ : state) {
    SceneObject& parent = world.GetStage().ActiveScene().AddChild("Parent");
    for (int i = 0; i < 1000; ++i) parent.AddChild("Object").Add<Image>();
    Destroy(&parent);
    world.RunFrame(0.016f);
  }
}
BENCHMARK(ThousandObjectsMadeAndDestroyed)->Unit(benchmark::kMicrosecond);

static void FrameOf1000ObjectsWithoutAScreen(benchmark::State& state) {
  World world;
  const World::Scope scope(world);
  AddObjects(1000);
  for (auto _ : state) world.RunFrame(0.016f);
}
BENCHMARK(FrameOf1000ObjectsWithoutAScreen)->Unit(benchmark::kMicrosecond);

/// Measures frames that are drawn without a graphics card.
static void FrameOf1000ObjectsOnAScreen(benchmark::State& state) {
  World world;
  const World::Scope scope(world);
  SetScreenSize({608, 1080});
  AddObjects(1000);
  SoftwareRenderTarget target({608, 1080});
  Painter painter(target);
  SetDrawCallback([&] {
    painter.BeginFrame(kBackgroundColour);
    DrawWorld(painter);
  });
  for (auto _ : state) world.RunFrame(0.016f);
  SetDrawCallback({});
}
BENCHMARK(FrameOf1000ObjectsOnAScreen)->Unit(benchmark::kMillisecond);

}  // namespace Engine
