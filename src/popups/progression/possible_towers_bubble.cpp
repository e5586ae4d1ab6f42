#include "popups/progression/possible_towers_bubble.h"

#include "engine/format.h"
#include "engine/templates.h"
#include "engine/ui/layout.h"
#include "popups/progression/chest_contents.h"
#include "widgets/cards/labeled_viza.h"

namespace Viza {

REGISTER_COMPONENT(PossibleTowersBubble);

/// Shows the possible towers or kings of a row. All have the same chance.
void PossibleTowersBubble::Show(const ChestInfoItem& item, const ChestContentRow& row) {
  const std::size_t count = row.towers.size() + row.kings.size();
  while (m_cards.size() < count)
    m_cards.emplace_back(Instantiate("cards/LabeledViza", cards.Get()).Get<LabeledViza>());
  for (std::size_t i = 0; i < m_cards.size(); ++i) {
    LabeledViza& card = *m_cards[i];
    card.Object().SetActive(i < count);
    if (i >= count) continue;
    if (i < row.towers.size()) {
      card.SetViza(row.towers[i], 1);
    } else {
      card.SetKingTower(row.kings[i - row.towers.size()]);
    }
    card.SetLabel(Format("{0}%", 100 / count));
  }
  Object().SetActive(true);
  RebuildLayout(*Object().Parent());  // the layout ignores hidden objects
  const Vec2 button = Object().ToWorld().Inverse() * item.InfoButton().WorldPosition();
  constexpr float kGapAboveButton = 70;
  bubble->SetLocalPosition({0, button.y + kGapAboveButton + bubble->Size().y / 2});
}

}  // namespace Viza
