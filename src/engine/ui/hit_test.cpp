#include <algorithm>
#include <tuple>

#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/canvas_group.h"
#include "engine/draw/clip_area.h"
#include "engine/draw/graphic.h"
#include "engine/draw/sorted_graphic.h"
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

/// Finds the objects that receive touches at one point of the world. Run() returns them front-most first.
class HitTest {
 public:
  explicit HitTest(Vec2 point) : m_worldPoint(point) {}

  std::vector<SceneObject*> Run() {
    Visit(World::Current().GetStage().Root(), {});
    std::stable_sort(m_hits.begin(), m_hits.end(),
                     [](const Hit& a, const Hit& b) { return a.sortKey < b.sortKey; });
    std::vector<SceneObject*> result;
    for (auto hit = m_hits.rbegin(); hit != m_hits.rend(); ++hit) result.push_back(hit->object);
    return result;
  }

 private:
  struct Hit {
    SceneObject* object;
    // The object with the greatest key is in front. The members are: whether the object is on a canvas, the
    // layer and the order (those of the canvas, if there is one), the negative depth, and the position of the
    // canvas in the tree.
    std::tuple<bool, SortingLayer, int, float, int> sortKey;
  };
  struct InheritedState {
    Affine toWorld;
    const Canvas* canvas = nullptr;  // the canvas that determines the order
    float depth = 0;
    int canvasIndex = 0;
    bool ignoresTouches = false;  // objects here receive no touches
  };

  void Visit(SceneObject& object, InheritedState inherited) {
    if (!object.IsActiveInScene()) return;
    inherited.toWorld = inherited.toWorld * object.LocalTransform();
    inherited.depth += object.depth;
    const Vec2 point = inherited.toWorld.Inverse() * m_worldPoint;
    for (const Component* component : object.Components()) {
      if (const auto* canvas = dynamic_cast<const Canvas*>(component)) {
        const bool ignoresTouches = !canvas->IsEnabled() || !canvas->takesTouches;
        const bool inheritsOrder = inherited.canvas && !canvas->overridesOrder;
        inherited.ignoresTouches = ignoresTouches || (inheritsOrder && inherited.ignoresTouches);
        if (inheritsOrder) continue;
        inherited.canvas = canvas;
        inherited.canvasIndex = ++m_canvasCount;
      } else if (const auto* group = dynamic_cast<const CanvasGroup*>(component)) {
        if (group->IsEnabled() && !group->blocksTouches) return;
      } else if (dynamic_cast<const ClipArea*>(component) && component->IsEnabled()) {
        if (!object.LocalBox().Contains(point)) return;
      }
    }
    if (!inherited.ignoresTouches && ReceivesTouch(object, point, inherited.canvas))
      m_hits.push_back({&object, SortKeyOf(object, inherited)});
    for (SceneObject* child : object.Children()) Visit(*child, inherited);
  }

  static bool ReceivesTouch(const SceneObject& object, Vec2 point, const Canvas* canvas) {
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

  static decltype(Hit::sortKey) SortKeyOf(const SceneObject& object, const InheritedState& inherited) {
    if (inherited.canvas)
      return {true, inherited.canvas->layer, inherited.canvas->order, -inherited.depth,
              inherited.canvasIndex};
    const auto* sorted = object.Get<SortedGraphic>();
    return {false, sorted ? sorted->layer : SortingLayer::Default, sorted ? sorted->order : 0,
            -inherited.depth, 0};
  }

  const Vec2 m_worldPoint;
  int m_canvasCount = 0;
  std::vector<Hit> m_hits;
};

std::vector<SceneObject*> FindTouchTargets(Vec2 screen) {
  return HitTest(Camera::Main().ScreenToWorld(screen)).Run();
}

}  // namespace Engine
