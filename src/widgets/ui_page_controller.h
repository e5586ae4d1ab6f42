#pragma once
#include <vector>

#include "engine/draw/image.h"

namespace Viza {

class UITargetFollowerAsAnchor;

/// Turns pages that lie beside each other, with an arrow to either side: one of them lies in its own middle.
/// Pages that are not used are hidden, and stand last.
class UIPageController : public Component {
 public:
  void SetTarget(int index);
  /// After pages were shown or hidden.
  void Refresh() { SetTarget(m_targetPageIndex); }
  const std::vector<Ref<SceneObject>>& Pages() const { return pages; }
  void OnCreated() override;

 private:
  void OnLeft() { SetTarget(m_targetPageIndex - 1); }
  void OnRight() { SetTarget(m_targetPageIndex + 1); }

  std::vector<Ref<SceneObject>> pages;
  Ref<UITargetFollowerAsAnchor> targetFollower;  // holds the pages
  Ref<SceneObject> leftArrow, rightArrow;
  std::vector<Ref<Image>> dots;  // one for each page; there may be none
  int m_targetPageIndex = 0;
  COMPONENT(UIPageController, Component, pages, targetFollower, leftArrow, rightArrow, dots, OnLeft, OnRight)
};

}  // namespace Viza
