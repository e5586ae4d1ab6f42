#include "battle/ui/effects/click_spawner.h"

#include <optional>

#include "engine/draw/camera.h"
#include "engine/ui/input.h"

namespace Viza {

REGISTER_COMPONENT(ClickSpawner);

/// Returns the position where the primary mouse button was released or the first finger touched the screen.
static std::optional<Vec2> FindClickPosition(const Input& input) {
  if (input.primaryReleased) return input.mouse;
  if (!input.touches.empty() && input.touches[0].began) return input.touches[0].position;
  return std::nullopt;
}

void ClickSpawner::OnFrame() {
  const auto click = FindClickPosition(CurrentInput());
  if (!click) return;
  const Vec2 position = Camera::Main().ScreenToObject(*click, Object());
  if (!obj.name.empty()) {
    SceneObject& mark = Instantiate(obj.name, &Object());
    mark.SetLocalPosition(position);
    mark.SetActive(true);
  }
  onClick.Raise(position);
}

}  // namespace Viza
