#pragma once
#include <functional>

#include "engine/component_type.h"
#include "engine/motion/tween.h"
#include "engine/ui/pointer.h"
#include "lobby/scene/page_type.h"

namespace Viza {

/// The strip that contains the lobby's pages side by side. The player can swipe it.
class PageSwiper : public Component, public IDraggable {
 public:
  /// Width of a page; in a wider window, pages are as wide as the window.
  static constexpr float SCREEN_WIDTH = 1440;

  std::function<void(PageType)> OnPageChanged;        // called when another page is chosen
  std::function<void(PageType, bool)> OnPageVisible;  // called when a page becomes visible or invisible
  bool lockSwipe = false;                             // while true, the player stays on the current page

  /// Moves the page into view. Does nothing if the page doesn't exist or `lockSwipe` is true.
  void GoToPage(PageType page, bool immediately);
  PageType CurrentPage() const { return m_currentPage; }
  int totalPage() const { return static_cast<int>(Object().Children().size()); }
  /// The index of the page in view, from 0. A fraction while two pages are visible.
  float PanelIndex() const;
  /// Places the pages in the order of the strip's children, and shows the current one.
  void PlacePages();

  void SetActiveClanMessageReddot(bool active);

  void OnStarted() override;
  void OnFrame() override;
  void OnDragMove(PointerEvent& drag) override;
  void OnDragEnd(PointerEvent& drag) override;

 private:
  float StripPositionFor(int page) const;  // the strip's x position that shows this page
  float DragOffset(const PointerEvent& drag) const;
  void SetCurrentPage(PageType page);
  void SnapToPage();
  void ReportVisiblePages();

  float percentThreshold = 0.2f;  // share of SCREEN_WIDTH; if the strip is dragged less far, it moves back
  float easing = 0.12f;           // duration of the move to a page, in seconds
  Ease easeType = Ease::QuartInOut;

  PageType m_currentPage = PageType::Battle;
  float m_pageWidth = SCREEN_WIDTH;
  int m_placedPageCount = 0;  // number of pages at the last PlacePages
  float m_lastReportedX = 0;  // position at the last ReportVisiblePages
  std::vector<bool> m_visibilityOfPages;
  bool isDragBegin = false;
  Tween m_snapTween;
  COMPONENT(PageSwiper, Component, percentThreshold, easing, easeType)
};

}  // namespace Viza
