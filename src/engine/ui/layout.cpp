#include "engine/ui/layout.h"

#include <algorithm>

#include "engine/draw/image.h"
#include "engine/world.h"

namespace Engine {

namespace {
struct EnabledLayout {
  ILayout* layout;
  const SceneObject* object;
  bool isGroup = false;
  int depth = 0;
};
}  // namespace
static PerWorld<std::vector<EnabledLayout>> s_enabledLayouts;

void ILayout::Register(ILayout* layout, const SceneObject& object) {
  s_enabledLayouts->push_back({layout, &object, dynamic_cast<LayoutGroup*>(layout) != nullptr});
}
void ILayout::Unregister(ILayout* layout) {
  std::erase_if(*s_enabledLayouts, [=](const EnabledLayout& member) { return member.layout == layout; });
}

void RunLayout() {
  for (EnabledLayout& member : *s_enabledLayouts) {
    member.depth = 0;
    for (const SceneObject* above = member.object; above; above = above->Parent()) member.depth += 2;
    if (member.isGroup) ++member.depth;  // an object's own size is set before its children are arranged
  }
  std::stable_sort(s_enabledLayouts->begin(), s_enabledLayouts->end(),
                   [](const EnabledLayout& a, const EnabledLayout& b) { return a.depth < b.depth; });
  for (const EnabledLayout& member : *s_enabledLayouts) member.layout->LayOut(false);
}

static void LayOutTree(const SceneObject& object) {
  for (Component* component : object.Components())
    if (auto* layout = dynamic_cast<ILayout*>(component); layout && component->IsEnabled())
      layout->LayOut(true);
  for (const SceneObject* child : object.Children())
    if (child->IsSelfActive()) LayOutTree(*child);
}
void RebuildLayout(SceneObject& object) {
  LayOutTree(object);
  LayOutTree(object);  // again, because the first round may have changed sizes
}

template <class T>
static const T* GetEnabled(const SceneObject& object) {
  const T* component = object.Get<T>();
  return component && component->IsEnabled() ? component : nullptr;
}

Vec2 ContentSize(const SceneObject& object, float width) {
  if (const auto* group = GetEnabled<LayoutGroup>(object)) return group->ContentSize(width);
  if (const auto* label = GetEnabled<Label>(object)) return label->PreferredSize(width);
  if (const auto* image = GetEnabled<Image>(object); image && image->sprite) return image->sprite.Size();
  return object.Size();
}

// ---- Groups

std::vector<SceneObject*> LayoutGroup::ArrangedChildren() const {
  std::vector<SceneObject*> children;
  for (SceneObject* child : Object().Children())
    if (child->IsSelfActive() && child->HasRect()) children.push_back(child);
  return children;
}

void LayoutGroup::LayOut(bool force) {
  const Vec2 available = Object().Size() - PaddingSize();
  Plan plan = MakePlan(available);
  const Vec2 freeSpace = available - plan.size;
  const Vec2 start{padding.left + freeSpace.x * alignment.x, padding.top + freeSpace.y * (1 - alignment.y)};
  for (ChildBox& childBox : plan.childBoxes) {
    childBox.box.x += start.x;
    childBox.box.y += start.y;
  }
  const Box own = Object().LocalBox();
  if (!force && plan.childBoxes == m_appliedBoxes && own == m_appliedGroupBox) return;
  for (const ChildBox& childBox : plan.childBoxes) {
    const Box& box = childBox.box;
    childBox.child->SetSize({box.width, box.height});
    const Vec2 pivot = childBox.child->GetOrAddRect().pivot;
    childBox.child->SetLocalPosition(
        {own.x + box.x + box.width * pivot.x, own.y + own.height - box.y - box.height * (1 - pivot.y)});
  }
  m_appliedBoxes = std::move(plan.childBoxes);
  m_appliedGroupBox = own;
}

/// Returns the child's size, considering its ContentFitter. If `width` isn't 0, it replaces the child's own
/// width.
static Vec2 PreferredChildSize(const SceneObject& child, float width) {
  Vec2 size = child.Size();
  if (width > 0) size.x = width;
  if (const auto* fitter = GetEnabled<ContentFitter>(child)) {
    if (fitter->fitsWidth && width <= 0) size.x = ContentSize(child).x;
    if (fitter->fitsHeight) size.y = ContentSize(child, size.x).y;
  }
  return size;
}

LayoutGroup::Plan LinearGroup::MakePlan(Vec2 available) const {
  Plan plan;
  const auto children = ArrangedChildren();
  if (children.empty()) return plan;
  const auto count = static_cast<float>(children.size());
  const float totalSpacing = spacing * (count - 1);
  for (SceneObject* child : children) {
    float width = 0;
    if (fillsWidth) width = m_isColumn ? available.x : (available.x - totalSpacing) / count;
    Vec2 size = PreferredChildSize(*child, width);
    if (fillsHeight && available.y > 0)
      size.y = m_isColumn ? (available.y - totalSpacing) / count : available.y;
    const Vec2 at = m_isColumn ? Vec2{0, plan.size.y} : Vec2{plan.size.x, 0};
    plan.childBoxes.push_back({child, {at.x, at.y, size.x, size.y}});
    if (m_isColumn) {
      plan.size = {std::max(plan.size.x, size.x), plan.size.y + size.y + spacing};
    } else {
      plan.size = {plan.size.x + size.x + spacing, std::max(plan.size.y, size.y)};
    }
  }
  (m_isColumn ? plan.size.y : plan.size.x) -= spacing;
  for (ChildBox& childBox :
       plan.childBoxes) {  // aligns the children horizontally in a column, vertically in a row
    if (m_isColumn) childBox.box.x = (plan.size.x - childBox.box.width) * alignment.x;
    if (!m_isColumn) childBox.box.y = (plan.size.y - childBox.box.height) * (1 - alignment.y);
  }
  return plan;
}

Vec2 LinearGroup::ContentSize(float width) const {
  return MakePlan({std::max(0.0f, width - PaddingSize().x), 0}).size + PaddingSize();
}

LayoutGroup::Plan GridGroup::MakePlan(Vec2 available) const {
  Plan plan;
  const auto children = ArrangedChildren();
  const int count = static_cast<int>(children.size());
  int columnCount = columns;
  if (columnCount <= 0) {
    const float step = cellSize.x + spacing.x;
    columnCount =
        available.x > 0 && step > 0 ? static_cast<int>((available.x + spacing.x + 0.01f) / step) : count;
  }
  columnCount = std::clamp(columnCount, 1, std::max(1, count));
  const int lastRowStart = count - count % columnCount;
  const float indent = centresLastRow ? static_cast<float>(columnCount - count % columnCount) / 2 : 0;
  for (int i = 0; i < count; ++i) {
    const float column = static_cast<float>(i % columnCount) + (i < lastRowStart ? 0 : indent);
    const Vec2 at = (cellSize + spacing) * Vec2{column, static_cast<float>(i / columnCount)};
    plan.childBoxes.push_back({children[static_cast<std::size_t>(i)], {at.x, at.y, cellSize.x, cellSize.y}});
    plan.size = {std::max(plan.size.x, at.x + cellSize.x), at.y + cellSize.y};
  }
  return plan;
}

Vec2 GridGroup::ContentSize(float width) const {
  return MakePlan({std::max(0.0f, width - PaddingSize().x), 0}).size + PaddingSize();
}

// ---- Fitters, and the registration of all layouts

void ContentFitter::LayOut(bool) {
  SceneObject& object = Object();
  Vec2 size = object.Size();
  if (fitsWidth) size.x = Engine::ContentSize(object).x;
  if (fitsHeight) size.y = Engine::ContentSize(object, size.x).y;
  object.SetSize(size);
}

void AspectRatioFitter::LayOut(bool) {
  if (aspectMode == AspectMode::None || aspectRatio <= 0) return;
  SceneObject& object = Object();
  Vec2 size = object.Size();
  if (aspectMode == AspectMode::WidthControlsHeight) {
    size.y = size.x / aspectRatio;
  } else if (aspectMode == AspectMode::HeightControlsWidth) {
    size.x = size.y * aspectRatio;
  } else {
    Rect& rect = object.GetOrAddRect();
    rect.anchorMin = {0, 0};
    rect.anchorMax = {1, 1};
    rect.position = {};
    const Vec2 parentSize = object.Parent() ? object.Parent()->Size() : Vec2{};
    // The parent's aspect ratio is larger.
    const bool isParentWider = parentSize.x > parentSize.y * aspectRatio;
    const bool fillsHeight = isParentWider == (aspectMode == AspectMode::FitInParent);
    size = fillsHeight ? Vec2{parentSize.y * aspectRatio, parentSize.y}
                       : Vec2{parentSize.x, parentSize.x / aspectRatio};
  }
  object.SetSize(size);
}

void LayoutGroup::OnEnabled() { Register(this, Object()); }
void LayoutGroup::OnDisabled() { Unregister(this); }
void ContentFitter::OnEnabled() { Register(this, Object()); }
void ContentFitter::OnDisabled() { Unregister(this); }
void AspectRatioFitter::OnEnabled() { Register(this, Object()); }
void AspectRatioFitter::OnDisabled() { Unregister(this); }

REGISTER_COMPONENT(VerticalGroup);
REGISTER_COMPONENT(HorizontalGroup);
REGISTER_COMPONENT(GridGroup);
REGISTER_COMPONENT(ContentFitter);
REGISTER_COMPONENT(AspectRatioFitter);

}  // namespace Engine
