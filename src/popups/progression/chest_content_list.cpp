/*
 * Turns a chest's card rows into list items, with a button for the bubble where towers or kings
 * are known.
 */
#include "popups/progression/chest_content_list.h"

#include "engine/templates.h"
#include "popups/progression/chest_contents.h"
#include "popups/progression/possible_towers_bubble.h"

namespace Viza {

REGISTER_COMPONENT(ChestContentList);

void ChestContentList::Show(const Chest& chest, PossibleTowersBubble& bubble, const Chest* comparedWith) {
  const std::vector<ChestContentRow> contents = CardRowsOf(chest, comparedWith);
  // Items are kept between calls: going from five rows to three hides two of them.
  while (m_rows.size() < contents.size())
    m_rows.emplace_back(Instantiate("goods/ChestInfoItem", &Object()).Get<ChestInfoItem>());
  for (std::size_t i = 0; i < m_rows.size(); ++i) {
    ChestInfoItem& item = *m_rows[i];
    item.Object().SetActive(i < contents.size());
    if (i >= contents.size()) continue;
    ChestContent content = contents[i].content;
    // The callback copies its row, because `contents` ends with this call.
    if (!contents[i].towers.empty() || !contents[i].kings.empty())
      content.onInfo = [&item, &bubble, row = contents[i]] { bubble.Show(item, row); };
    item.SetItem(std::move(content));
  }
}

}  // namespace Viza
