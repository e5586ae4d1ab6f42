#include "widgets/scaling_list/f_scroll_rect.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/canvas.h"
#include "engine/draw/clip_area.h"
#include "engine/ui/input.h"
#include "engine/ui/layout.h"
#include "widgets/scaling_list/f_scroll_item.h"

namespace Viza {

REGISTER_COMPONENT(FScrollRect);

void FScrollRect::Init() {
  // Disables clipping: the list is as wide as the screen, and the glow of its items may extend beyond it.
  Object().Get<ClipArea>()->SetEnabled(false);
  std::vector<FScrollItem*> items;
  content->CollectHereAndBelow(items);
  scrollItems.assign(items.begin(), items.end());
  for (FScrollItem* item : items) item->OnViewSucceed = [this] { SatisfiedViewCondition(); };
  m_viewedCount = 0;
  m_prevPosition = kNoPosition;
  PadEndsToCentreItems();
  RebuildLayout(*content);
}

/// Adds space before the first and after the last item, so that each item can be scrolled to the middle. If
/// the space changes, updates the layout at once, because the positions are needed next.
void FScrollRect::PadEndsToCentreItems() {
  auto* group = content->Get<LayoutGroup>();
  if (!group || scrollItems.empty()) return;
  const auto spaceBeside = [this](const Ref<FScrollItem>& item) {
    const Vec2 size = item->Object().Size();
    return std::max(0.0f, (ViewLength() - (horizontal ? size.x : size.y)) / 2);
  };
  Margins& padding = group->padding;
  const Margins before = padding;
  (horizontal ? padding.left : padding.top) = spaceBeside(scrollItems.front());
  (horizontal ? padding.right : padding.bottom) = spaceBeside(scrollItems.back());
  if (padding != before) RebuildLayout(*content);
}

void FScrollRect::Clear() {
  for (const Ref<FScrollItem>& item : scrollItems)
    if (item) item->CloseItem();
  scrollItems.clear();
  for (SceneObject* child : content->Children()) {
    child->SetActive(false);  // it is destroyed at the end of the frame, and must be ignored until then
    Destroy(child);
  }
  m_viewedCount = 0;
  SetPosition(0);
}

void FScrollRect::SatisfiedViewCondition() {
  ++m_viewedCount;
  OnItemViewed.Raise();
  if (AllItemViewed()) OnAllItemViewed.Raise();
}

/// The item's distance from the middle, in canvas units along the list.
float FScrollRect::DistanceFromMiddle(const FScrollItem& item) const {
  const SceneObject& shown = item.Object();
  const Vec2 middle = shown.ToWorld() * shown.LocalBox().Centre();
  const Vec2 offset = Object().ToWorld().Inverse() * middle - Object().LocalBox().Centre();
  return horizontal ? offset.x : -offset.y;
}

void FScrollRect::SetFocus(int index) {
  if (index < 0 || index >= static_cast<int>(scrollItems.size())) return;
  GlideTo(Position() + DistanceFromMiddle(*scrollItems[static_cast<std::size_t>(index)]));
}

int FScrollRect::FindNearestItem(float ahead) const {
  const auto distance = [=, this](const Ref<FScrollItem>& item) {
    return std::abs(DistanceFromMiddle(*item) - ahead);
  };
  return static_cast<int>(std::ranges::min_element(scrollItems, {}, distance) - scrollItems.begin());
}

/// If the list has stopped between two items, scrolls to the nearest one.
void FScrollRect::SnapToNearest() {
  constexpr float kTolerance = 1;  // canvas units
  if (scrollItems.empty() || !IsAtRest() || CurrentInput().IsTouched()) return;
  const int nearest = FindNearestItem();
  if (std::abs(DistanceFromMiddle(*scrollItems[static_cast<std::size_t>(nearest)])) > kTolerance)
    SetFocus(nearest);
}

void FScrollRect::OnDragEnd(PointerEvent& event) {
  // In seconds. The list scrolls to the item that it would reach in this time.
  constexpr float kLookAheadSeconds = 0.2f;
  const bool wasDragged = IsDragged();
  ScrollView::OnDragEnd(event);
  if (wasDragged) SetFocus(FindNearestItem(Velocity() * kLookAheadSeconds));
}

void FScrollRect::OnLateFrame() {
  PadEndsToCentreItems();  // the window may have been resized
  SnapToNearest();
  ScrollView::OnLateFrame();
  if (scrollItems.empty() || std::exchange(m_prevPosition, Position()) == Position()) return;
  // Limited, so that the items beside the middle one don't count as near in a wide window.
  const float near = std::min(ViewLength(), Canvas::kMinWidth) / 4;
  const auto items = scrollItems;  // a callback may clear the list
  for (const Ref<FScrollItem>& item : items)
    if (item) item->UpdateItem(std::max(0.0f, 1 - std::abs(DistanceFromMiddle(*item)) / near));
}

}  // namespace Viza
