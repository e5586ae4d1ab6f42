#include <algorithm>
#include <tuple>

#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/canvas_group.h"
#include "engine/draw/graphic.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/stage.h"
#include "engine/ui/pointer.h"
#include "engine/ui/touch_area.h"
#include "engine/world.h"

namespace Engine {

REGISTER_COMPONENT(TouchArea);

Box TouchArea::LocalBox() const {
  if (area == Vec2{}) return Object().LocalBox();
  return {-area.x / 2, -area.y / 2, area.x, area.y};
}

/// Walks the tree in the order of drawing and keeps what takes touches at one point of the world.
class HitTest {
 public:
  explicit HitTest(Vec2 point) : m_point(point) {}

  std::vector<SceneObject*> Run() {
    Walk(World::Current().GetStage().Root(), {}, nullptr);
    std::stable_sort(m_hits.begin(), m_hits.end(), [](const Hit& a, const Hit& b) { return a.key < b.key; });
    std::vector<SceneObject*> result;
    for (auto hit = m_hits.rbegin(); hit != m_hits.rend(); ++hit) result.push_back(hit->object);
    return result;
  }

 private:
  struct Hit {
    SceneObject* object;
    std::tuple<bool, SortingLayer, int, float> key;  // the interface, layer, order, nearness
  };

  void Walk(SceneObject& object, const Affine& parent, const Canvas* canvas) {
    if (!object.ActiveInScene()) return;
    if (const auto* own = object.Get<Canvas>()) {
      if (!own->Enabled() || !own->takesTouches) return;
      if (!canvas || own->overridesOrder) canvas = own;
    }
    if (const auto* group = object.Get<CanvasGroup>(); group && group->Enabled() && !group->blocksTouches)
      return;
    const Affine place = parent * object.LocalPlace();
    if (TakesTouch(object, place.Inverse() * m_point, canvas))
      m_hits.push_back({&object, KeyOf(object, canvas)});
    for (SceneObject* child : object.Children()) Walk(*child, place, canvas);
  }

  static bool TakesTouch(const SceneObject& object, Vec2 point, const Canvas* canvas) {
    for (const Component* component : object.Components()) {
      if (!component->IsActiveAndEnabled()) continue;
      if (const auto* area = dynamic_cast<const TouchArea*>(component)) {
        if (area->LocalBox().Contains(point)) return true;
      } else if (const auto* graphic = canvas ? dynamic_cast<const Graphic*>(component) : nullptr) {
        if (graphic->takesTouches && object.LocalBox().Contains(point)) return true;
      }
    }
    return false;
  }

  static decltype(Hit::key) KeyOf(const SceneObject& object, const Canvas* canvas) {
    if (canvas) return {true, canvas->layer, canvas->order, 0};
    const auto* sprite = object.Get<SpriteRenderer>();
    return {false, sprite ? sprite->layer : SortingLayer::Default, sprite ? sprite->order : 0, -object.depth};
  }

  const Vec2 m_point;
  std::vector<Hit> m_hits;
};

std::vector<SceneObject*> ObjectsUnder(Vec2 screen) {
  return HitTest(Camera::Main().ScreenToWorld(screen)).Run();
}

}  // namespace Engine
