#include "widgets/ui_page_controller.h"

#include <algorithm>

#include "widgets/ui_target_follower.h"

namespace Viza {

REGISTER_COMPONENT(UIPageController);

void UIPageController::OnCreated() {
  targetFollower->targetRectTransform = &Object();
  Refresh();
}

void UIPageController::SetTarget(int index) {
  const auto isActive = [](const Ref<SceneObject>& page) { return page->IsSelfActive(); };
  const int last = static_cast<int>(std::ranges::count_if(pages, isActive)) - 1;
  m_targetPageIndex = std::clamp(index, 0, std::max(last, 0));
  targetFollower->anchorRectTransform =
      last < 0 ? nullptr : pages[static_cast<std::size_t>(m_targetPageIndex)].Get();
  leftArrow->SetActive(m_targetPageIndex > 0);
  rightArrow->SetActive(m_targetPageIndex < last);
  for (int i = 0; i < static_cast<int>(dots.size()); ++i) {
    Image& dot = *dots[static_cast<std::size_t>(i)];
    dot.Object().SetActive(last > 0 && i <= last);
    dot.sprite = i == m_targetPageIndex ? "shop/dot_on" : "shop/dot";
  }
}

}  // namespace Viza
