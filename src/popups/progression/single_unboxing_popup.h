#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

/// Shows the card of one tower that the player was given.
class SingleUnboxingPopup : public FullPopup {
 public:
  void SetContent(const AddedTower& tower);
  void OnCreated() override;
  void OnCloseButtonPressed() { Close(); }
  void Preview() { SetContent({.towerType = VizaType::SolarWind, .amount = 12}); }

 private:
  Ref<Image> towerImage;
  Ref<Label> nameText, amountText;
  COMPONENT(SingleUnboxingPopup, FullPopup, towerImage, nameText, amountText, OnCloseButtonPressed, Preview)
};

}  // namespace Viza
