#include "engine/draw/canvas_group.h"

namespace Engine {

REGISTER_COMPONENT(CanvasGroup);

/// Calls it for each enabled group that the object stands in, its own included.
template <class F>
static void ForEachAbove(const SceneObject& object, F&& call) {
  for (const SceneObject* at = &object; at; at = at->Parent())
    if (const auto* group = at->Get<CanvasGroup>(); group && group->Enabled()) call(*group);
}

float CanvasGroup::AlphaAt(const SceneObject& object) {
  float alpha = 1;
  ForEachAbove(object, [&](const CanvasGroup& group) { alpha *= group.alpha; });
  return alpha;
}
bool CanvasGroup::InteractableAt(const SceneObject& object) {
  bool interactable = true;
  ForEachAbove(object, [&](const CanvasGroup& group) { interactable &= group.interactable; });
  return interactable;
}
bool CanvasGroup::BlocksTouchesAt(const SceneObject& object) {
  bool blocks = true;
  ForEachAbove(object, [&](const CanvasGroup& group) { blocks &= group.blocksTouches; });
  return blocks;
}

}  // namespace Engine
