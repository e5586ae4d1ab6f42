#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "widgets/decks/base_deck.h"

namespace Viza {

class SimpleViza;
class SkillRow;
class UIDeckSkillIcon;

/// The selected deck, with its towers and king. In the large view, a tap opens the page for editing decks.
/// Pressing the icon of the king's skill shows its explanation, which disappears a moment after the release.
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
  Ref<Image> kingIcon;
  Ref<Image> kingEyelids;  // let the king blink; absent in small views of the deck
  Ref<Label> criticalText;
  Ref<SceneObject> skillBadge, skillExplanation;  // absent in small views of the deck
  Ref<UIDeckSkillIcon> skillIcon;
  Ref<SkillRow> skillRow;
  int m_skillPressCount = 0;
  COMPONENT(MainPageDeck, BaseDeck, dices, kingIcon, kingEyelids, criticalText, skillBadge, skillExplanation,
            skillIcon, skillRow, OnTapped, OnSkillPressed, OnSkillReleased)
};

}  // namespace Viza
