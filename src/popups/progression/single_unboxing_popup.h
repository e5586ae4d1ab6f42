#pragma once
#include "core/popups/popup.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/viza_type.h"
#include "widgets/rewards/reading_time.h"

namespace Viza {

class UnboxingCard;

/// Shows the card of one tower or king tower that the player was given. A touch anywhere closes it, as soon
/// as the card can be read; a legend takes a moment longer.
class SingleUnboxingPopup : public FullPopup {
 public:
  void SetContent(const AddedTower& tower);
  void SetContent(const AddedKingTower& king);
  void OnCreated() override;
  void OnEscapeButtonClicked() override { OnCloseButtonPressed(); }
  void OnCloseButtonPressed();
  void Preview() { SetContent(AddedTower{.towerType = VizaType::SolarWind, .amount = 12}); }
  void PreviewKing() { SetContent(AddedKingTower{.kingTowerType = KingTowerType::Soul, .amount = 3}); }

 private:
  void Reveal(Rarity rarity);

  Ref<UnboxingCard> card;
  Ref<Animator> cardAnimator;
  ReadingTime m_reading;
  COMPONENT(SingleUnboxingPopup, FullPopup, card, cardAnimator, OnCloseButtonPressed, Preview, PreviewKing)
};

}  // namespace Viza
