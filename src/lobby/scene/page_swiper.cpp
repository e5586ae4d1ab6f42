#include "lobby/scene/page_swiper.h"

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
  if (totalPage() != m_placedPageCount || std::max(SCREEN_WIDTH, CanvasOf(Object()).Size().x) != m_pageWidth)
    PlacePages();
  ReportVisiblePages();
}

// ---- Positions

float PageSwiper::StripPositionFor(int page) const {
  return (static_cast<float>(m_placedPageCount + 1) / 2 - static_cast<float>(page)) * m_pageWidth;
}

float PageSwiper::PanelIndex() const {
  return static_cast<float>(m_placedPageCount - 1) / 2 - Object().LocalPosition().x / m_pageWidth;
}

void PageSwiper::PlacePages() {
  m_pageWidth = std::max(SCREEN_WIDTH, CanvasOf(Object()).Size().x);
  m_placedPageCount = totalPage();
  const auto place = [](SceneObject& object, float x, float width) {
    Rect& rect = object.GetOrAddRect();
    rect.anchorMin = {0.5f, 0}, rect.anchorMax = {0.5f, 1};
    rect.position = {x, 0}, rect.sizeDelta = {width, 0};
  };
  const int current = static_cast<int>(m_currentPage);
  m_snapTween.Cancel();
  place(Object(), StripPositionFor(current), m_pageWidth * static_cast<float>(m_placedPageCount));
  int page = 0;
  for (SceneObject* child : Object().Children()) place(*child, -StripPositionFor(++page), m_pageWidth);
}

void PageSwiper::ReportVisiblePages() {
  constexpr float minVisibleOffsetX = 100;
  const float x = Object().LocalPosition().x;
  if (x == m_lastReportedX) return;
  m_lastReportedX = x;
  m_visibilityOfPages.resize(static_cast<std::size_t>(m_placedPageCount));
  for (int page = 1; page <= m_placedPageCount; ++page) {
    const bool visible = std::abs(x - StripPositionFor(page)) < m_pageWidth - minVisibleOffsetX;
    auto wasVisible = m_visibilityOfPages[static_cast<std::size_t>(page - 1)];
    if (visible == wasVisible) continue;
    wasVisible = visible;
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
  m_snapTween.Cancel();
  m_snapTween = TweenPosition(Object(), {StripPositionFor(static_cast<int>(m_currentPage)), 0},
                              {.seconds = easing, .ease = easeType});
}

/// How far the strip is dragged away from the current page. Limited, so that the area beyond the outer pages
/// is never visible.
float PageSwiper::DragOffset(const PointerEvent& drag) const {
  constexpr float scrollValue = 1.5f;  // the strip moves faster than the finger
  const SceneObject& canvas = CanvasOf(Object());
  const auto x = [&](Vec2 screen) { return Camera::Main().ScreenToObject(screen, canvas).x; };
  const float currentPosition = StripPositionFor(static_cast<int>(m_currentPage));
  const float maxOffset = (Object().Size().x - canvas.Size().x) / 2;
  return std::clamp((x(drag.pressPosition) - x(drag.position)) * scrollValue, currentPosition - maxOffset,
                    currentPosition + maxOffset);
}

void PageSwiper::OnDragMove(PointerEvent& drag) {
  if (lockSwipe || GuidanceHelper::OngoingGuidanceLockSwipePanel()) return;
  m_snapTween.Cancel();
  Object().SetLocalPosition({StripPositionFor(static_cast<int>(m_currentPage)) - DragOffset(drag), 0});
  isDragBegin = true;
}

/// Moves to the neighbouring page if the drag was long enough, and otherwise back to the current one. If
/// swiping was locked during the drag, the strip also moves back.
void PageSwiper::OnDragEnd(PointerEvent& drag) {
  if (!std::exchange(isDragBegin, false)) return;
  const float fraction = DragOffset(drag) / SCREEN_WIDTH;  // wide windows don't need a longer drag
  const int next = static_cast<int>(m_currentPage) + (fraction > 0 ? 1 : -1);
  const bool changesPage = !lockSwipe && !GuidanceHelper::OngoingGuidanceLockSwipePanel() &&
                           std::abs(fraction) >= percentThreshold && next >= 1 && next <= totalPage();
  if (changesPage) SetCurrentPage(static_cast<PageType>(next));
  SnapToPage();
}

void PageSwiper::SetActiveClanMessageReddot(bool active) {
  AppService::UINotification().Publish(NotificationType::NewClanMessage, 0, active ? 1 : 0);
}

}  // namespace Viza
