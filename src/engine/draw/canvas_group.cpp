#include "engine/draw/canvas_group.h"

namespace Engine {

REGISTER_COMPONENT(CanvasGroup);

bool CanvasGroup::IsInteractable(const SceneObject& object) {
  for (const SceneObject* at = &object; at; at = at->Parent())
    if (const auto* group = at->Get<CanvasGroup>(); group && group->IsEnabled() && !group->interactable)
      return false;
  return true;
}

}  // namespace Engine
