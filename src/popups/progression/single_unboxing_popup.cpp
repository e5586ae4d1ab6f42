#include "popups/progression/single_unboxing_popup.h"

#include "core/sound/play_sound.h"
#include "rules/towers/rarity_rule.h"
#include "widgets/cards/unboxing_card.h"

namespace Viza {

REGISTER_COMPONENT(SingleUnboxingPopup);

void SingleUnboxingPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
}

void SingleUnboxingPopup::SetContent(const AddedTower& tower) {
  card->SetAsViza(tower);
  Reveal(RarityRule::GetRarity(tower.towerType));
}

void SingleUnboxingPopup::SetContent(const AddedKingTower& king) {
  card->SetAsKingTower(king);
  Reveal(Rarity::Epic);
}

/// As hard as it is precious. The window has just been heard: land and fanfare wait for each other.
void SingleUnboxingPopup::Reveal(Rarity rarity) {
  constexpr float kCard = 1, kLegend = 1.6f;  // seconds
  m_reading.Begin(rarity == Rarity::Legend ? kLegend : kCard);
  cardAnimator->Play(NameOf(rarity));
  CallAfter(0.1f, [] { PlaySound("ChestUnboxLand"); });
  if (rarity >= Rarity::Rare)
    CallAfter(0.25f, [rarity] { PlaySound("Unbox" + std::string(NameOf(rarity))); });
}

void SingleUnboxingPopup::OnCloseButtonPressed() {
  if (m_reading.IsOver()) Close();
}

}  // namespace Viza
