#pragma once
#include <functional>
#include <vector>

#include "widgets/decks/base_deck.h"

namespace Viza {

class CollectionViza;
class DeckSlotKing;

/// The deck on the deck page: five cards and the king, with a tab for each of the player's decks.
class LobbyDeck : public BaseDeck {
 public:
  void Setup(std::function<void(CollectionViza&)> onTowerSelected,
             std::function<void(KingTowerType)> onKingSelected);
  const std::vector<Ref<CollectionViza>>& Cards() const { return dices; }

 protected:
  void ShowDeck(const Deck& deck) override;

 private:
  std::vector<Ref<CollectionViza>> dices;
  Ref<DeckSlotKing> kingSlot;
  COMPONENT(LobbyDeck, BaseDeck, dices, kingSlot)
};

}  // namespace Viza
