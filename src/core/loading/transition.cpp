#include "core/loading/transition.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/draw/canvas.h"
#include "engine/draw/image.h"
#include "engine/stage.h"
#include "engine/world.h"
#include "engine/world_ref.h"

namespace Viza {

static constexpr int kAboveEverything = 1000;
static WorldRef<SceneObject> s_canvas;

Transition& Transition::Create() {
  Destroy(s_canvas);
  SceneObject& canvas = World::Current().GetStage().ActiveScene().AddChild("TransitionCanvas");
  canvas.Add<Canvas>().SetOrder(kAboveEverything);
  canvas.KeepAcrossScenes();
  s_canvas = &canvas;
  return canvas.AddChild("Transition").Add<Transition>();
}

void Transition::LoadLevel(std::string_view sceneName, float duration, Colour colour) {
  Transition& transition = Create();
  transition.Start(transition.Fade(std::string(sceneName), duration, colour));
}

Routine Transition::Fade(std::string sceneName, float duration, Colour colour) {
  Object().GetRect() = {.anchorMin = {0, 0}, .anchorMax = {1, 1}};
  Image& overlay = Object().Add<Image>();
  overlay.colour = colour.WithAlpha(0);
  const float half = duration / 2;

  for (float t = 0; t < half;) {
    t += World::Current().GetClock().FrameTime();
    overlay.colour.a = std::clamp(t / half, 0.0f, 1.0f);
    co_await NextFrame{};
  }
  World::Current().GetStage().LoadScene(sceneName);
  for (float t = 0; t < half;) {
    t += World::Current().GetClock().FrameTime();
    overlay.colour.a = std::clamp(1 - t / half, 0.0f, 1.0f);
    co_await NextFrame{};
  }
  Destroy(Object().Parent());
}

}  // namespace Viza
