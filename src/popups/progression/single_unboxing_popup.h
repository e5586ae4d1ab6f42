#pragma once
#include "core/popups/popup.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

class UnboxingCard;

/// Shows the card of one tower or king tower that the player was given.
class SingleUnboxingPopup : public FullPopup {
 public:
  void SetContent(const AddedTower& tower);
  void SetContent(const AddedKingTower& king);
  void OnCreated() override;
  void OnCloseButtonPressed() { Close(); }
  void Preview() { SetContent(AddedTower{.towerType = VizaType::SolarWind, .amount = 12}); }

 private:
  Ref<UnboxingCard> card;
  COMPONENT(SingleUnboxingPopup, FullPopup, card, OnCloseButtonPressed, Preview)
};

}  // namespace Viza
