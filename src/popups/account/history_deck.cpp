/*
 * Shows a king and a row of tower pictures. Slots without a type are hidden, and surplus types are
 * ignored: three types in five slots leave two hidden.
 */
#include "popups/account/history_deck.h"

#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(HistoryDeck);

void HistoryDeck::SetDeck(KingTowerType king, const std::vector<VizaType>& types) {
  kingTower->Object().SetActive(king != KingTowerType::None);
  if (king != KingTowerType::None) kingTower->sprite = UIPools::GetKingCardSprite(king);
  for (std::size_t i = 0; i < towers.size(); ++i) {
    towers[i]->Object().SetActive(i < types.size());
    if (i < types.size()) towers[i]->sprite = UIPools::GetVizaCardSprite(types[i]);
  }
}

}  // namespace Viza
