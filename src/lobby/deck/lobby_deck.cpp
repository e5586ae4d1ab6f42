#include "lobby/deck/lobby_deck.h"

#include "engine/format.h"
#include "engine/log.h"
#include "player/player_data.h"
#include "widgets/cards/collection_viza.h"
#include "widgets/cards/deck_slot_king.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

REGISTER_COMPONENT(LobbyDeck);

void LobbyDeck::Setup(std::function<void(CollectionViza&)> onTowerSelected,
                      std::function<void(KingTowerType)> onKingSelected) {
  for (std::size_t slot = 0; slot < dices.size(); ++slot) {
    dices[slot]->index = static_cast<int>(slot);
    dices[slot]->OnVizaSelected = onTowerSelected;
  }
  kingSlot->ClickSlotAction = std::move(onKingSelected);
}

void LobbyDeck::ShowDeck(const Deck& deck) {
  const PlayerData& player = PlayerData::instance();
  for (std::size_t slot = 0; slot < std::min(dices.size(), deck.Dices.size()); ++slot) {
    const InventoryViza tower = player.GetTower(deck.Dices[slot]);
    if (!player.GetViza(tower.VizaType))
      LogWarning(Format("LobbyDeck: {0} is not in dices.", tower.VizaType));
    dices[slot]->SetViza(tower.VizaType, tower.ClassLevel);
    dices[slot]->SetCount(tower.Count);
    dices[slot]->SetLimited(player.IsLimited(tower.VizaType));
  }
  kingSlot->SetKingView(deck.KingTower);
}

}  // namespace Viza
