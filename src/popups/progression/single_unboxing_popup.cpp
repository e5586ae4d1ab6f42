#include "popups/progression/single_unboxing_popup.h"

#include "core/images/picture_colours.h"
#include "core/sound/play_sound.h"
#include "rules/towers/king_tower_rule.h"
#include "rules/towers/rarity_rule.h"
#include "widgets/cards/unboxing_card.h"

namespace Viza {

REGISTER_COMPONENT(SingleUnboxingPopup);

void SingleUnboxingPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
}

void SingleUnboxingPopup::SetContent(const AddedTower& tower) {
  StartUnboxing(RarityRule::GetRarity(tower.towerType), [=, this] { card->SetAsViza(tower); });
}

void SingleUnboxingPopup::SetContent(const AddedKingTower& king) {
  StartUnboxing(KingTowerRule::GetRarity(king.kingTowerType), [=, this] { card->SetAsKingTower(king); });
}

void SingleUnboxingPopup::StartUnboxing(Rarity rarity, std::function<void()> fillCard) {
  m_rarity = rarity;
  m_fillCard = std::move(fillCard);
  box->SetActive(true);
  card->Object().SetActive(false);
  opened->SetActive(false);
  StartRoutine(PlayRarityHintAndRevealCard(), m_hintRoutine);
}

void SingleUnboxingPopup::SetLightColour(Rarity rarity) {
  for (const Ref<Image>& light : lights) light->colour = ColourOf(rarity).WithAlpha(light->colour.a);
}

/// The light changes its colour, one rarity after the other, until it shows the card's rarity. Then the card
/// appears, after a pause if it is valuable.
Routine SingleUnboxingPopup::PlayRarityHintAndRevealCard() {
  constexpr float kRarityInterval = 0.34f, kRevealDelays[] = {0, 0, 0.2f, 0.5f};  // in seconds
  const int steps = static_cast<int>(m_rarity);
  for (int step = 0; step <= steps; ++step) {
    const auto shownRarity = static_cast<Rarity>(step);
    SetLightColour(shownRarity);
    cardAnimator->Play("Promise" + std::string(NameOf(shownRarity)));
    if (step > 0) PlaySound("UnboxPromise" + std::to_string(step));
    co_await Seconds{kRarityInterval};
  }
  if (kRevealDelays[steps] > 0) {
    cardAnimator->Play("Breath");
    co_await Seconds{kRevealDelays[steps]};
  }
  RevealCard();
}

void SingleUnboxingPopup::RevealCard() {
  // Seconds until the popup can be closed.
  constexpr float kMinSecondsShown = 0.8f, kMinSecondsLegendShown = 1.2f;
  box->SetActive(false);
  card->Object().SetActive(true);
  opened->SetActive(true);
  std::exchange(m_fillCard, nullptr)();
  SetLightColour(m_rarity);
  cardAnimator->Play(NameOf(m_rarity));
  m_readingTime.Begin(m_rarity == Rarity::Legend ? kMinSecondsLegendShown : kMinSecondsShown);
  PlaySound("ChestUnboxLand");
  if (m_rarity >= Rarity::Rare)
    CallAfter(0.1f, [rarity = m_rarity] { PlaySound("Unbox" + std::string(NameOf(rarity))); });
}

void SingleUnboxingPopup::OnCloseButtonPressed() {
  if (m_fillCard) {  // the box is still closed
    m_hintRoutine.Stop();
    RevealCard();
  } else if (m_readingTime.IsOver()) {
    Close();
  }
}

}  // namespace Viza
