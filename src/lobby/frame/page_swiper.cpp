#include "lobby/frame/page_swiper.h"

#include <algorithm>
#include <cmath>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "player/guidance/guidance.h"

namespace Viza {

REGISTER_COMPONENT(PageSwiper);

static const SceneObject& CanvasOf(const SceneObject& object) { return Canvas::Of(object)->Object(); }

void PageSwiper::OnStarted() { PlacePages(); }

void PageSwiper::OnFrame() {
  if (totalPage() != m_placed || std::max(SCREEN_WIDTH, CanvasOf(Object()).Size().x) != m_pageWidth)
    PlacePages();
  ReportVisiblePages();
}

// ---- Positions

float PageSwiper::CentreOf(int page) const {
  return (static_cast<float>(m_placed + 1) / 2 - static_cast<float>(page)) * m_pageWidth;
}

float PageSwiper::PanelIndex() const {
  return static_cast<float>(m_placed - 1) / 2 - Object().LocalPosition().x / m_pageWidth;
}

void PageSwiper::PlacePages() {
  m_pageWidth = std::max(SCREEN_WIDTH, CanvasOf(Object()).Size().x);
  m_placed = totalPage();
  const auto place = [](SceneObject& object, float x, float width) {
    Rect& rect = object.GetRect();
    rect.anchorMin = {0.5f, 0}, rect.anchorMax = {0.5f, 1};
    rect.position = {x, 0}, rect.sizeDelta = {width, 0};
  };
  const int current = static_cast<int>(m_currentPage);
  m_settling.Cancel();
  place(Object(), CentreOf(current), m_pageWidth * static_cast<float>(m_placed));
  int page = 0;
  for (SceneObject* child : Object().Children()) place(*child, -CentreOf(++page), m_pageWidth);
}

void PageSwiper::ReportVisiblePages() {
  constexpr float minVisibleOffsetX = 100;
  const float x = Object().LocalPosition().x;
  if (x == m_posX) return;
  m_posX = x;
  m_visibles.resize(static_cast<std::size_t>(m_placed));
  for (int page = 1; page <= m_placed; ++page) {
    const bool visible = std::abs(x - CentreOf(page)) < m_pageWidth - minVisibleOffsetX;
    auto known = m_visibles[static_cast<std::size_t>(page - 1)];
    if (visible == known) continue;
    known = visible;
    if (OnPageVisible) OnPageVisible(static_cast<PageType>(page), visible);
  }
}

// ---- Changing the page, and the badge for clan messages

void PageSwiper::SetCurrentPage(PageType page) {
  if (page == m_currentPage) return;
  m_currentPage = page;
  if (OnPageChanged) OnPageChanged(page);
}

void PageSwiper::GoToPage(PageType page, bool immediately) {
  if (lockSwipe || page == m_currentPage || static_cast<int>(page) > totalPage()) return;
  SetCurrentPage(page);
  if (immediately) {
    PlacePages();
  } else {
    SnapToPage();
  }
}

void PageSwiper::SnapToPage() {
  m_settling.Cancel();
  m_settling = TweenPosition(Object(), {CentreOf(static_cast<int>(m_currentPage)), 0},
                             {.seconds = easing, .ease = easeType});
}

/// How far the strip is dragged away from the current page. Limited, so that the area beyond the outer pages
/// is never visible.
float PageSwiper::DragOffset(const PointerEvent& drag) const {
  constexpr float scrollValue = 1.5f;  // the strip moves faster than the finger
  const SceneObject& canvas = CanvasOf(Object());
  const auto x = [&](Vec2 screen) { return Camera::Main().ScreenToObject(screen, canvas).x; };
  const float rest = CentreOf(static_cast<int>(m_currentPage));
  const float farthest = (Object().Size().x - canvas.Size().x) / 2;
  return std::clamp((x(drag.pressPosition) - x(drag.position)) * scrollValue, rest - farthest,
                    rest + farthest);
}

void PageSwiper::OnDragMove(PointerEvent& drag) {
  if (lockSwipe || GuidanceHelper::OngoingGuidanceLockSwipePanel()) return;
  m_settling.Cancel();
  Object().SetLocalPosition({CentreOf(static_cast<int>(m_currentPage)) - DragOffset(drag), 0});
  isDragBegin = true;
}

/// Moves to the neighbouring page if the drag was long enough, and otherwise back to the current one. If
/// swiping was locked during the drag, the strip also moves back.
void PageSwiper::OnDragEnd(PointerEvent& drag) {
  if (!std::exchange(isDragBegin, false)) return;
  const float share = DragOffset(drag) / SCREEN_WIDTH;  // wide windows don't need a longer drag
  const int next = static_cast<int>(m_currentPage) + (share > 0 ? 1 : -1);
  const bool turns = !lockSwipe && !GuidanceHelper::OngoingGuidanceLockSwipePanel() &&
                     std::abs(share) >= percentThreshold && next >= 1 && next <= totalPage();
  if (turns) SetCurrentPage(static_cast<PageType>(next));
  SnapToPage();
}

void PageSwiper::SetActiveClanMessageReddot(bool active) {
  AppService::UINotification().Publish(NotificationType::NewClanMessage, 0, active ? 1 : 0);
}

}  // namespace Viza
