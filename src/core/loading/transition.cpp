#include "core/loading/transition.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/draw/canvas.h"
#include "engine/draw/image.h"
#include "engine/stage.h"
#include "engine/world.h"
#include "engine/world_ref.h"

namespace Viza {

static constexpr int kTopCanvasOrder = 1000;
static WorldRef<SceneObject> s_canvas;

Transition& Transition::Create() {
  Destroy(s_canvas);
  SceneObject& canvas = World::Current().GetStage().ActiveScene().AddChild("TransitionCanvas");
  canvas.Add<Canvas>().SetOrder(kTopCanvasOrder);
  canvas.KeepAcrossScenes();
  s_canvas = &canvas;
  return canvas.AddChild("Transition").Add<Transition>();
}

void Transition::LoadLevel(std::string_view sceneName, float duration, Colour colour) {
  Transition& transition = Create();
  transition.StartRoutine(transition.Fade(std::string(sceneName), duration, colour, nullptr));
}

std::shared_ptr<SceneLoad> Transition::LoadLevelAsync(std::string_view sceneName, float duration,
                                                      Colour colour) {
  Transition& transition = Create();
  auto load = World::Current().GetStage().LoadSceneInBackground(sceneName, false);
  transition.StartRoutine(transition.Fade(std::string(sceneName), duration, colour, load));
  return load;
}

Routine Transition::Fade(std::string sceneName, float duration, Colour colour,
                         std::shared_ptr<SceneLoad> load) {
  Object().GetOrAddRect() = {.anchorMin = {0, 0}, .anchorMax = {1, 1}};
  Image& overlay = Object().Add<Image>();
  overlay.colour = colour.WithAlpha(0);
  const float half = duration / 2;

  while (load && load->progress < 0.9f) co_await NextFrame{};
  for (float t = 0; t < half;) {
    t += World::Current().GetClock().DeltaTime();
    overlay.colour.a = std::clamp(t / half, 0.0f, 1.0f);
    co_await NextFrame{};
  }
  if (load) {
    load->canOpen = true;
    co_await load;
  } else {
    World::Current().GetStage().LoadScene(sceneName);
  }
  for (float t = 0; t < half;) {
    t += World::Current().GetClock().DeltaTime();
    overlay.colour.a = std::clamp(1 - t / half, 0.0f, 1.0f);
    co_await NextFrame{};
  }
  Destroy(Object().Parent());
}

}  // namespace Viza
