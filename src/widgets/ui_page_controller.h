#pragma once
#include <vector>

#include "engine/draw/image.h"

namespace Viza {

class UITargetFollowerAsAnchor;

/// Lets the player switch between pages that are next to each other, with an arrow on either side. The
/// current page is in the middle of this object. Unused pages must be hidden, and come last.
class UIPageController : public Component {
 public:
  void SetTarget(int index);
  /// Call this after pages were shown or hidden.
  void Refresh() { SetTarget(m_targetPageIndex); }
  const std::vector<Ref<SceneObject>>& Pages() const { return pages; }
  void OnCreated() override;

 private:
  void OnLeft() { SetTarget(m_targetPageIndex - 1); }
  void OnRight() { SetTarget(m_targetPageIndex + 1); }

  std::vector<Ref<SceneObject>> pages;
  Ref<UITargetFollowerAsAnchor> targetFollower;  // contains the pages and moves them
  Ref<SceneObject> leftArrow, rightArrow;
  std::vector<Ref<Image>> dots;  // one for each page; may be empty
  int m_targetPageIndex = 0;
  COMPONENT(UIPageController, Component, pages, targetFollower, leftArrow, rightArrow, dots, OnLeft, OnRight)
};

}  // namespace Viza
