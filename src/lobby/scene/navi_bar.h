#pragma once
#include <vector>

#include "engine/component_type.h"
#include "lobby/scene/page_type.h"

namespace Viza {

class PageSwiper;

/// The row of buttons for the lobby's pages and the leaderboards. The button of the current page is wide.
/// While the player swipes, the widths change along with the pages.
class NaviBar : public Component {
 public:
  /// If `locked`, shows locks on all buttons except that of `currentPage`. Otherwise hides the locks.
  void Lock(bool locked, PageType currentPage);
  void AdjustOneself();

  void OnCreated() override { Lock(false, {}); }
  void OnAnimate() override;
  void OnPageClicked(PageType page);

  Ref<PageSwiper> panelHolder;  // set by the scene

 private:
  Ref<SceneObject> highlightTransform;        // marks the chosen button and has the same width
  std::vector<Ref<SceneObject>> naviButtons;  // in the order of PageType
  std::vector<Ref<SceneObject>> lockedIcons;  // one for each button
  float m_shownIndex = -1;
  COMPONENT(NaviBar, Component, highlightTransform, naviButtons, lockedIcons, OnPageClicked)
};

/// Animates the icon on a page's button: as the button gets wider, the icon grows and rises, and the button's
/// label appears.
class NaviButtonScaler : public Component {
 public:
  void OnStarted() override { m_restY = Object().GetOrAddRect().position.y; }
  void OnAnimate() override;

 private:
  // The button's width when it is chosen, and when it isn't.
  float maxParentSize = 350, minParentSize = 182.5f;
  float originalScale = 1, growRate = 0.5f, offsetY = 100;
  float m_restY = 0;
  float sizeX = 0;  // the button's width at the last update
  COMPONENT(NaviButtonScaler, Component, maxParentSize, minParentSize, originalScale, growRate, offsetY)
};

}  // namespace Viza
