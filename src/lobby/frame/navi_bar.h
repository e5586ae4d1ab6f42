#pragma once
#include <vector>

#include "engine/component_type.h"
#include "lobby/frame/page_type.h"

namespace Viza {

class PageSwiper;

/// The row of the lobby's pages. It follows the strip: the page in view has the wide button, and the finger
/// that turns the strip turns the row as well.
class NaviBar : public Component {
 public:
  /// Shows what can't be reached while the player must stay on a page.
  void Lock(bool locked, PageType currentPage);
  void AdjustOneself();

  void OnCreated() override { Lock(false, {}); }
  void OnAnimate() override;
  void OnPage(PageType page);

  Ref<PageSwiper> panelHolder;  // set by the scene; without it the row stands still

 private:
  Ref<SceneObject> highlightTransform;        // as wide as the chosen button
  std::vector<Ref<SceneObject>> naviButtons;  // in the order of their pages
  std::vector<Ref<SceneObject>> lockedIcons;  // of each button
  float m_shownIndex = -1;
  COMPONENT(NaviBar, Component, highlightTransform, naviButtons, lockedIcons, OnPage)
};

/// The sign on a page's button: it grows and rises as the button gets wider, and the name appears below it.
class NaviButtonScaler : public Component {
 public:
  static constexpr int kPlace = 1;  // after the bar
  void OnStarted() override { m_restY = Object().GetRect().position.y; }
  void OnAnimate() override;

 private:
  float maxParentSize = 350,
        minParentSize = 182.5f;  // the button's width when it is chosen, and when it isn't
  float originalScale = 1, growRate = 0.5f, offsetY = 100;
  float m_restY = 0;
  float sizeX = 0;  // the button's width when this was placed last
  COMPONENT(NaviButtonScaler, Component, maxParentSize, minParentSize, originalScale, growRate, offsetY)
};

}  // namespace Viza
