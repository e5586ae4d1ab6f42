#pragma once
#include <functional>

#include "engine/component_type.h"
#include "engine/motion/tween.h"
#include "engine/ui/pointer.h"
#include "lobby/frame/page_type.h"

namespace Viza {

/// The strip on which the lobby's pages stand side by side. It moves one of them into view: under the finger,
/// or because somebody asks for a page.
class PageSwiper : public Component, public IDraggable {
 public:
  static constexpr float SCREEN_WIDTH =
      1440;  // of a page; in a window that is wider, pages are as wide as it

  std::function<void(PageType)> OnPageChanged;        // before the strip moves
  std::function<void(PageType, bool)> OnPageVisible;  // a page has come into view, or left it
  bool lockSwipe = false;                             // the strip stays where it is

  /// A page that isn't built is no place to go to.
  void GoToPage(PageType page, bool immediately);
  PageType CurrentPage() const { return m_currentPage; }
  int totalPage() const { return static_cast<int>(Object().Children().size()); }
  /// Which page is in view, from 0 on; between two pages a number between theirs.
  float PanelIndex() const;
  /// Places the pages in the order of the strip's children, and shows the current one.
  void PlacePages();

  void SetActiveClanMessageReddot(bool active);

  void OnStarted() override;
  void OnFrame() override;
  void OnDragMove(PointerEvent& drag) override;
  void OnDragEnd(PointerEvent& drag) override;

 private:
  float CentreOf(int page) const;  // the strip's x that shows it
  float DragOffset(const PointerEvent& drag) const;
  void SetCurrentPage(PageType page);
  void Settle();
  void ReportVisiblePages();

  float percentThreshold = 0.2f;  // of a page: dragged less far, the strip goes back
  float easing = 0.12f;           // seconds
  Ease easeType = Ease::QuartInOut;

  PageType m_currentPage = PageType::Battle;
  float m_pageWidth = SCREEN_WIDTH;
  int m_placed = 0;  // pages that have their place
  float m_posX = 0;  // at the last look at which pages are in view
  std::vector<bool> m_visibles;
  bool isDragBegin = false;
  Tween m_settling;
  COMPONENT(PageSwiper, Component, percentThreshold, easing, easeType)
};

}  // namespace Viza
