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
  Object().Get<ClipArea>()->SetEnabled(false);  // it is as wide as the screen, and its items shine beyond it
  std::vector<FScrollItem*> items;
  content->GetAllBelow(items);
  scrollItems.assign(items.begin(), items.end());
  for (FScrollItem* item : items) item->OnViewSucceed = [this] { SatisfiedViewCondition(); };
  m_viewedCount = 0;
  m_prevPosition = kNever;
  FitEnds();
  RebuildLayout(*content);
}

/// Leaves so much room before and behind the items that each of them can come to the middle. In a window that
/// has changed they are placed anew at once, as what follows asks for their places.
void FScrollRect::FitEnds() {
  auto* group = content->Get<LayoutGroup>();
  if (!group || scrollItems.empty()) return;
  const auto room = [this](const Ref<FScrollItem>& item) {
    const Vec2 size = item->Object().Size();
    return std::max(0.0f, (ViewLength() - (horizontal ? size.x : size.y)) / 2);
  };
  Margins& padding = group->padding;
  const Margins before = padding;
  (horizontal ? padding.left : padding.top) = room(scrollItems.front());
  (horizontal ? padding.right : padding.bottom) = room(scrollItems.back());
  if (padding != before) RebuildLayout(*content);
}

void FScrollRect::Clear() {
  for (const Ref<FScrollItem>& item : scrollItems)
    if (item) item->CloseItem();
  scrollItems.clear();
  for (SceneObject* child : content->Children()) {
    child->SetActive(false);  // it goes at the end of the frame, and must not count until then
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

/// In canvas units, along the list.
float FScrollRect::FromMiddle(const FScrollItem& item) const {
  const SceneObject& shown = item.Object();
  const Vec2 middle = shown.ToWorld() * shown.LocalBox().Centre();
  const Vec2 way = Object().ToWorld().Inverse() * middle - Object().LocalBox().Centre();
  return horizontal ? way.x : -way.y;
}

void FScrollRect::SetFocus(int index) {
  if (index < 0 || index >= static_cast<int>(scrollItems.size())) return;
  GlideTo(Position() + FromMiddle(*scrollItems[static_cast<std::size_t>(index)]));
}

int FScrollRect::Nearest(float ahead) const {
  const auto distance = [=, this](const Ref<FScrollItem>& item) {
    return std::abs(FromMiddle(*item) - ahead);
  };
  return static_cast<int>(std::ranges::min_element(scrollItems, {}, distance) - scrollItems.begin());
}

/// It never rests between two items, whatever has stopped it there: the wheel, or a touch that is over.
void FScrollRect::Settle() {
  constexpr float kNear = 1;  // canvas units
  if (scrollItems.empty() || !IsAtRest() || CurrentInput().IsTouched()) return;
  const int nearest = Nearest();
  if (std::abs(FromMiddle(*scrollItems[static_cast<std::size_t>(nearest)])) > kNear) SetFocus(nearest);
}

void FScrollRect::OnDragEnd(PointerEvent& event) {
  constexpr float kLead = 0.2f;  // seconds that a finger's speed counts
  const bool wasDragged = IsDragged();
  ScrollView::OnDragEnd(event);
  if (wasDragged) SetFocus(Nearest(Velocity() * kLead));
}

void FScrollRect::OnLateFrame() {
  FitEnds();  // windows change
  Settle();
  ScrollView::OnLateFrame();
  if (scrollItems.empty() || std::exchange(m_prevPosition, Position()) == Position()) return;
  // However wide the window is, the next item isn't near yet
  const float near = std::min(ViewLength(), Canvas::kLeastWidth) / 4;
  const auto items = scrollItems;  // who hears of a viewed item may clear the list
  for (const Ref<FScrollItem>& item : items)
    if (item) item->UpdateItem(std::max(0.0f, 1 - std::abs(FromMiddle(*item)) / near));
}

}  // namespace Viza
