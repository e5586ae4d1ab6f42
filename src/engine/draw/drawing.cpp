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

/// The kinds of components that Walk distinguishes. PartOf() caches the kind of each class, because the type
/// checks take longer than drawing.
enum class Part { Other, Graphic, SortedGraphic, Canvas, CanvasGroup, ClipArea };
Part PartOf(const Component& component) {
  static thread_local std::unordered_map<const std::type_info*, Part> known;
  const auto [slot, isNew] = known.try_emplace(&typeid(component));
  if (isNew) {
    slot->second = dynamic_cast<const SortedGraphic*>(&component) ? Part::SortedGraphic
                   : dynamic_cast<const Graphic*>(&component)     ? Part::Graphic
                   : dynamic_cast<const Canvas*>(&component)      ? Part::Canvas
                   : dynamic_cast<const CanvasGroup*>(&component) ? Part::CanvasGroup
                   : dynamic_cast<const ClipArea*>(&component)    ? Part::ClipArea
                                                                  : Part::Other;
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

struct Item {
  SortKey key;
  int piece;  // index of the canvas or SortedGraphic that it belongs to, in the order of the tree
  enum Kind { Draw, BeginGroup, EndGroup } kind;
  Graphic* graphic;
  PaintState state;
};

/// The properties that an object inherits from the objects above it.
struct Surroundings {
  PaintState paint;
  float groupAlpha = 1;  // alpha of the surrounding group that is faded as a whole; 1 without such a group
  float depth = 0;
  SortKey key;
  int piece = 0;
  bool inCanvas = false, inGroup = false;
  bool isHidden = false;  // whether a disabled canvas hides the object
};

/// Walks the tree once and collects the items to draw.
class Walk {
 public:
  std::vector<Item> items;

  void Visit(const SceneObject& object, Surroundings here) {
    here.paint.place = here.paint.place * object.LocalTransform();
    here.depth += object.depth;

    float alpha = 1;
    m_graphics.clear();
    for (Component* component : object.Components()) {
      const Part part = PartOf(*component);
      if (part == Part::Graphic || part == Part::SortedGraphic) {
        if (component->Enabled()) m_graphics.push_back(static_cast<Graphic*>(component));
      } else if (part == Part::Canvas) {
        auto* canvas = static_cast<Canvas*>(component);
        const bool startsPiece = StartsPiece(*canvas, here);
        if (startsPiece) alpha *= std::exchange(here.paint.alpha, 1.0f);
        if (startsPiece || !canvas->Enabled()) here.isHidden = !canvas->Enabled();
      } else if (part == Part::CanvasGroup) {
        if (component->Enabled())
          alpha *= std::clamp(static_cast<CanvasGroup*>(component)->alpha, 0.0f, 1.0f);
      } else if (part == Part::ClipArea && component->Enabled()) {
        Clip(object, here.paint);
      }
    }
    if (alpha <= 0) return;
    const bool fadesAsWhole = alpha < 1 && here.inCanvas && !here.inGroup;
    const std::size_t first = items.size();
    if (fadesAsWhole) {
      Add(Item::BeginGroup, nullptr, here);
      here.inGroup = true;
      here.groupAlpha *= alpha;
    } else {
      here.paint.alpha *= alpha;
    }
    if (!here.isHidden)
      for (Graphic* graphic : m_graphics) Note(*graphic, here);
    for (const SceneObject* child : object.Children())
      if (child->ActiveInScene() && !child->IsDying()) Visit(*child, here);
    if (fadesAsWhole) EndGroup(first, alpha, here);
  }

 private:
  bool StartsPiece(const Canvas& canvas, Surroundings& here) {
    if (here.inCanvas && !canvas.overridesOrder) return false;
    if (!here.inCanvas) here.paint.pixelsPerUnit = here.paint.place.ScaleY();
    here.inCanvas = true;
    here.paint.pictureUnit = 1;
    StartPiece(here, canvas.layer, canvas.order);
    return true;
  }

  void StartPiece(Surroundings& here, SortingLayer layer, int order) {
    here.key = {layer, order, here.depth};
    here.piece = ++m_pieces;
    here.paint.alpha *= here.groupAlpha;  // the piece is drawn outside its group, so the group can't fade it
    here.groupAlpha = 1;
    here.inGroup = false;
  }

  void Note(Graphic& graphic, const Surroundings& here) {
    if (PartOf(graphic) == Part::SortedGraphic) {
      const auto* sorted = static_cast<SortedGraphic*>(&graphic);
      Surroundings own = here;
      StartPiece(own, sorted->layer, sorted->order);
      Add(Item::Draw, &graphic, own);
    } else if (here.inCanvas) {
      Add(Item::Draw, &graphic, here);
    }
  }

  /// Ends a group. If it has only one item or none, removes the group and fades the item itself instead.
  void EndGroup(std::size_t first, float alpha, const Surroundings& here) {
    if (items.size() <= first + 2) {
      if (items.size() == first + 2 && items.back().piece == here.piece) items.back().state.alpha *= alpha;
      items.erase(items.begin() + static_cast<std::ptrdiff_t>(first));
      return;
    }
    Add(Item::EndGroup, nullptr, here);
    items.back().state.alpha = alpha;
  }

  void Add(Item::Kind kind, Graphic* graphic, const Surroundings& here) {
    items.push_back({here.key, here.piece, kind, graphic, here.paint});
  }

  static void Clip(const SceneObject& object, PaintState& paint) {
    const Box own = object.LocalBox();
    const Vec2 a = paint.place * Vec2{own.x, own.y},
               b = paint.place * Vec2{own.x + own.width, own.y + own.height};
    const Box pixels{std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
    paint.clip = paint.clip ? Overlap(*paint.clip, pixels) : pixels;
  }

  std::vector<Graphic*> m_graphics;  // the graphics of the object being visited
  int m_pieces = 0;
};

PaintState WholeView() {
  const Camera& camera = Camera::Main();
  const Vec2 window = ScreenSize(), centre = camera.Object().WorldPosition();
  const float scale = window.y / (2 * camera.size);
  PaintState state;
  state.place = {scale, 0, 0, -scale, window.x / 2 - centre.x * scale, window.y / 2 + centre.y * scale};
  state.pixelsPerUnit = scale;
  state.pictureUnit = 1 / Canvas::kUnitsPerWorldUnit;
  return state;
}

}  // namespace

void DrawWorld(Painter& painter) {
  Walk walk;
  Surroundings all;
  all.paint = WholeView();
  walk.Visit(World::Current().GetStage().Root(), all);
  std::vector<const Item*> sorted;  // pointers, because moving the large items would make sorting slow
  sorted.reserve(walk.items.size());
  for (const Item& item : walk.items) sorted.push_back(&item);
  std::ranges::sort(sorted, [](const Item* a, const Item* b) {
    if (a->key < b->key) return true;
    if (b->key < a->key) return false;
    return a->piece != b->piece ? a->piece < b->piece : a < b;
  });
  painter.Paint([&] {
    for (const Item* item : sorted) {
      if (item->kind == Item::BeginGroup) {
        painter.BeginGroup();
      } else if (item->kind == Item::EndGroup) {
        painter.EndGroup(item->state.alpha);
      } else {
        painter.SetState(item->state);
        Guard("drawing", [&] { item->graphic->Draw(painter); });
      }
    }
  });
}

static PerWorld<std::function<void()>> s_draw;

void SetDrawing(std::function<void()> draw) { s_draw = std::move(draw); }
void DrawFrame() {
  if (const auto& draw = s_draw.Get()) draw();
}

}  // namespace Engine
