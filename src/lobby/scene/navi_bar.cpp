#include "lobby/scene/navi_bar.h"

#include <cmath>

#include "lobby/scene/navi_buttons.h"
#include "lobby/scene/page_swiper.h"

namespace Viza {

REGISTER_COMPONENT(NaviBar);
REGISTER_COMPONENT(NaviButtonScaler);

void NaviBar::OnAnimate() {
  if (panelHolder && panelHolder->PanelIndex() != m_shownIndex) AdjustOneself();
}

/// Sets the widths and positions of the buttons. The chosen button is as wide as the highlight; the others
/// share the rest of the row.
void NaviBar::AdjustOneself() {
  m_shownIndex = panelHolder->PanelIndex();
  const float maxWidth = highlightTransform->Size().x;
  const float totalWidth = highlightTransform->Parent()->Size().x;
  const float minWidth = (totalWidth - maxWidth) / static_cast<float>(naviButtons.size() - 1);
  const auto place = [](SceneObject& object, float x) { object.GetOrAddRect().position.x = x; };
  place(*highlightTransform, m_shownIndex * minWidth);
  float x = 0;
  for (std::size_t k = 0; k < naviButtons.size(); ++k) {
    const float distance = std::min(std::abs(m_shownIndex - static_cast<float>(k)), 1.0f);
    const float width = maxWidth + distance * (minWidth - maxWidth);
    naviButtons[k]->SetSize({width, naviButtons[k]->Size().y});
    place(*naviButtons[k], x);
    x += width;
  }
}

void NaviBar::Lock(bool locked, PageType currentPage) {
  for (std::size_t i = 0; i < lockedIcons.size(); ++i)
    lockedIcons[i]->SetActive(locked && static_cast<int>(currentPage) != static_cast<int>(i) + 1);
}

/// Opens the page, unless it is sealed. The button of a sealed page shows a message itself.
void NaviBar::OnPageClicked(PageType page) {
  const auto* lockable = naviButtons[static_cast<std::size_t>(page) - 1]->Get<UILockableNaviButton>();
  if (panelHolder && !(lockable && lockable->Locked)) panelHolder->GoToPage(page, false);
}

void NaviButtonScaler::OnAnimate() {
  const SceneObject& button = *Object().Parent();
  const float width = button.Size().x;
  if (width == sizeX) return;
  sizeX = width;
  const float growth = (width - minParentSize) / (maxParentSize - minParentSize);
  Object().scale = Vec2{1, 1} * (originalScale * (1 + growth * growRate));
  Object().GetOrAddRect().position.y = m_restY + growth * offsetY;
  if (SceneObject* label = button.Find("Label")) label->scale = {growth, growth};
  for (const char* side : {"Left", "Right"})
    if (SceneObject* arrow = button.Find(side)) arrow->SetActive(growth > 0.9f);
}

}  // namespace Viza
