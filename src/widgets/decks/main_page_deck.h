#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "widgets/decks/base_deck.h"

namespace Viza {

class SimpleViza;
class SkillRow;
class UIDeckSkillIcon;

/// The selected deck on its stage: the towers before their king. A tap leads to where decks are built. What
/// the king's skill does is told while its sign is held, and for a moment after a tap.
class MainPageDeck : public BaseDeck {
 public:
  void OnTapped();
  void OnSkillPressed();
  void OnSkillReleased();

 protected:
  void ShowDeck(const Deck& deck) override;

 private:
  void ShowSkill(KingTowerType king);

  std::vector<Ref<SimpleViza>> dices;
  Ref<Image> kingIcon, kingLids;  // he blinks; the lids are absent where the deck is shown small
  Ref<Label> criticalText;
  Ref<SceneObject> skillSign, skillHover;  // absent where the deck is shown small
  Ref<UIDeckSkillIcon> skillIcon;
  Ref<SkillRow> skillText;
  int m_skillPresses = 0;
  COMPONENT(MainPageDeck, BaseDeck, dices, kingIcon, kingLids, criticalText, skillSign, skillHover, skillIcon,
            skillText, OnTapped, OnSkillPressed, OnSkillReleased)
};

}  // namespace Viza
