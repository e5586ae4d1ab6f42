#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "widgets/decks/base_deck.h"

namespace Viza {

class SimpleViza;

/// The selected deck on its stage: the towers before their king. A tap leads to where decks are built.
class MainPageDeck : public BaseDeck {
 public:
  void OnTapped();

 protected:
  void ShowDeck(const Deck& deck) override;

 private:
  std::vector<Ref<SimpleViza>> dices;
  Ref<Image> kingIcon;
  Ref<Label> criticalText;
  COMPONENT(MainPageDeck, BaseDeck, dices, kingIcon, criticalText, OnTapped)
};

}  // namespace Viza
