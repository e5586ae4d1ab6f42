#include "widgets/ui_toggle_selector.h"

#include <algorithm>

namespace Viza {

REGISTER_COMPONENT(UIToggleSelector);

void UIToggleSelector::SetData(std::vector<std::string> texts, int defaultIndex) {
  if (texts.empty()) return;
  m_data = std::move(texts);
  SetIndex(defaultIndex);
}

void UIToggleSelector::SetIndex(int index) {
  if (m_data.empty()) return;
  const int last = static_cast<int>(m_data.size()) - 1;
  m_selectedIndex = std::clamp(index, 0, last);
  text->text = m_data[m_selectedIndex];
  leftButton->interactable = m_selectedIndex > 0;
  rightButton->interactable = m_selectedIndex < last;
}

int UIToggleSelector::SetIndexFromValue(std::string_view value) {
  const auto found = std::ranges::find(m_data, value);
  SetIndex(found == m_data.end() ? 0 : static_cast<int>(found - m_data.begin()));
  return std::max(m_selectedIndex, 0);
}

}  // namespace Viza
