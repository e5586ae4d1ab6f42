#include "engine/draw/drawing.h"

#include <algorithm>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/canvas_group.h"
#include "engine/draw/clip_area.h"
#include "engine/draw/painter.h"
#include "engine/draw/sorted_graphic.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/world.h"

namespace Engine {

REGISTER_COMPONENT(ClipArea);

namespace {

/// The kinds of components that DrawItemCollector distinguishes. DrawingRoleOf() caches the kind of each
/// class, because the type checks take longer than drawing.
enum class DrawingRole { Other, Graphic, SortedGraphic, Canvas, CanvasGroup, ClipArea };
DrawingRole DrawingRoleOf(const Component& component) {
  static thread_local std::unordered_map<const std::type_info*, DrawingRole> rolesByClass;
  const auto [slot, isNew] = rolesByClass.try_emplace(&typeid(component));
  if (isNew) {
    slot->second = dynamic_cast<const SortedGraphic*>(&component) ? DrawingRole::SortedGraphic
                   : dynamic_cast<const Graphic*>(&component)     ? DrawingRole::Graphic
                   : dynamic_cast<const Canvas*>(&component)      ? DrawingRole::Canvas
                   : dynamic_cast<const CanvasGroup*>(&component) ? DrawingRole::CanvasGroup
                   : dynamic_cast<const ClipArea*>(&component)    ? DrawingRole::ClipArea
                                                                  : DrawingRole::Other;
  }
  return slot->second;
}

/// Canvases and SortedGraphics are sorted against each other. Other graphics keep the order of the tree
/// within their canvas.
struct SortKey {
  SortingLayer layer = SortingLayer::Default;
  int order = 0;
  float depth = 0;
  bool operator<(const SortKey& other) const {
    if (layer != other.layer) return layer < other.layer;
    if (order != other.order) return order < other.order;
    return depth > other.depth;
  }
};

struct DrawItem {
  SortKey sortKey;
  int sortingGroup;  // index of the canvas or SortedGraphic that it belongs to, in the order of the tree
  enum Kind { Draw, BeginGroup, EndGroup } kind;
  Graphic* graphic;
  PaintState paintState;
};

/// The properties that an object inherits from the objects above it.
struct InheritedState {
  PaintState paintState;
  // Alpha of the surrounding group that is faded as a whole; 1 without such a group.
  float fadeGroupAlpha = 1;
  float depth = 0;
  SortKey sortKey;
  int sortingGroup = 0;
  bool inCanvas = false, inFadeGroup = false;
  bool isHidden = false;  // whether a disabled canvas hides the object
};

/// Walks the tree once and collects the items to draw.
class DrawItemCollector {
 public:
  std::vector<DrawItem> items;

  void Visit(const SceneObject& object, InheritedState inherited) {
    inherited.paintState.transform = inherited.paintState.transform * object.LocalTransform();
    inherited.depth += object.depth;

    float alpha = 1;
    m_graphics.clear();
    for (Component* component : object.Components()) {
      const DrawingRole role = DrawingRoleOf(*component);
      if (role == DrawingRole::Graphic || role == DrawingRole::SortedGraphic) {
        if (component->IsEnabled()) m_graphics.push_back(static_cast<Graphic*>(component));
      } else if (role == DrawingRole::Canvas) {
        auto* canvas = static_cast<Canvas*>(component);
        const bool beginsSortingGroup = TryBeginSortingGroup(*canvas, inherited);
        if (beginsSortingGroup) alpha *= std::exchange(inherited.paintState.alpha, 1.0f);
        if (beginsSortingGroup || !canvas->IsEnabled()) inherited.isHidden = !canvas->IsEnabled();
      } else if (role == DrawingRole::CanvasGroup) {
        if (component->IsEnabled())
          alpha *= std::clamp(static_cast<CanvasGroup*>(component)->alpha, 0.0f, 1.0f);
      } else if (role == DrawingRole::ClipArea && component->IsEnabled()) {
        AddClipArea(object, inherited.paintState);
      }
    }
    if (alpha <= 0) return;
    const bool fadesAsWhole = alpha < 1 && inherited.inCanvas && !inherited.inFadeGroup;
    const std::size_t first = items.size();
    if (fadesAsWhole) {
      AddItem(DrawItem::BeginGroup, nullptr, inherited);
      inherited.inFadeGroup = true;
      inherited.fadeGroupAlpha *= alpha;
    } else {
      inherited.paintState.alpha *= alpha;
    }
    if (!inherited.isHidden)
      for (Graphic* graphic : m_graphics) AddGraphic(*graphic, inherited);
    for (const SceneObject* child : object.Children())
      if (child->IsActiveInScene() && !child->IsDying()) Visit(*child, inherited);
    if (fadesAsWhole) EndGroup(first, alpha, inherited);
  }

 private:
  bool TryBeginSortingGroup(const Canvas& canvas, InheritedState& inherited) {
    if (inherited.inCanvas && !canvas.overridesOrder) return false;
    if (!inherited.inCanvas) inherited.paintState.pixelsPerUnit = inherited.paintState.transform.ScaleY();
    inherited.inCanvas = true;
    inherited.paintState.unitsPerPicturePixel = 1;
    BeginSortingGroup(inherited, canvas.layer, canvas.order);
    return true;
  }

  void BeginSortingGroup(InheritedState& inherited, SortingLayer layer, int order) {
    inherited.sortKey = {layer, order, inherited.depth};
    inherited.sortingGroup = ++m_sortingGroupCount;
    // It is drawn outside its group, so the group can't fade it.
    inherited.paintState.alpha *= inherited.fadeGroupAlpha;
    inherited.fadeGroupAlpha = 1;
    inherited.inFadeGroup = false;
  }

  void AddGraphic(Graphic& graphic, const InheritedState& inherited) {
    if (DrawingRoleOf(graphic) == DrawingRole::SortedGraphic) {
      const auto* sorted = static_cast<SortedGraphic*>(&graphic);
      InheritedState ownState = inherited;
      BeginSortingGroup(ownState, sorted->layer, sorted->order);
      AddItem(DrawItem::Draw, &graphic, ownState);
    } else if (inherited.inCanvas) {
      AddItem(DrawItem::Draw, &graphic, inherited);
    }
  }

  /// Ends a group. If it has only one item or none, removes the group and fades the item itself instead.
  void EndGroup(std::size_t first, float alpha, const InheritedState& inherited) {
    if (items.size() <= first + 2) {
      if (items.size() == first + 2 && items.back().sortingGroup == inherited.sortingGroup)
        items.back().paintState.alpha *= alpha;
      items.erase(items.begin() + static_cast<std::ptrdiff_t>(first));
      return;
    }
    AddItem(DrawItem::EndGroup, nullptr, inherited);
    items.back().paintState.alpha = alpha;
  }

  void AddItem(DrawItem::Kind kind, Graphic* graphic, const InheritedState& inherited) {
    items.push_back({inherited.sortKey, inherited.sortingGroup, kind, graphic, inherited.paintState});
  }

  static void AddClipArea(const SceneObject& object, PaintState& paint) {
    const Box own = object.LocalBox();
    const Vec2 a = paint.transform * Vec2{own.x, own.y},
               b = paint.transform * Vec2{own.x + own.width, own.y + own.height};
    const Box pixels{std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
    paint.clip = paint.clip ? Overlap(*paint.clip, pixels) : pixels;
  }

  std::vector<Graphic*> m_graphics;  // the graphics of the object being visited
  int m_sortingGroupCount = 0;
};

PaintState CameraPaintState() {
  const Camera& camera = Camera::Main();
  const Vec2 window = ScreenSize(), centre = camera.Object().WorldPosition();
  const float scale = window.y / (2 * camera.size);
  PaintState state;
  state.transform = {scale, 0, 0, -scale, window.x / 2 - centre.x * scale, window.y / 2 + centre.y * scale};
  state.pixelsPerUnit = scale;
  state.unitsPerPicturePixel = 1 / Canvas::kUnitsPerWorldUnit;
  return state;
}

}  // namespace

void DrawWorld(Painter& painter) {
  DrawItemCollector collector;
  InheritedState rootState;
  rootState.paintState = CameraPaintState();
  collector.Visit(World::Current().GetStage().Root(), rootState);
  std::vector<const DrawItem*> sorted;  // pointers, because moving the large items would make sorting slow
  sorted.reserve(collector.items.size());
  for (const DrawItem& item : collector.items) sorted.push_back(&item);
  std::ranges::sort(sorted, [](const DrawItem* a, const DrawItem* b) {
    if (a->sortKey < b->sortKey) return true;
    if (b->sortKey < a->sortKey) return false;
    return a->sortingGroup != b->sortingGroup ? a->sortingGroup < b->sortingGroup : a < b;
  });
  painter.Paint([&] {
    for (const DrawItem* item : sorted) {
      if (item->kind == DrawItem::BeginGroup) {
        painter.BeginGroup();
      } else if (item->kind == DrawItem::EndGroup) {
        painter.EndGroup(item->paintState.alpha);
      } else {
        painter.SetState(item->paintState);
        CatchAndLog("drawing", [&] { item->graphic->Draw(painter); });
      }
    }
  });
}

static PerWorld<std::function<void()>> s_drawCallback;

void SetDrawCallback(std::function<void()> draw) { s_drawCallback = std::move(draw); }
void DrawFrame() {
  if (const auto& draw = s_drawCallback.Get()) draw();
}

}  // namespace Engine
