#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

/// Shows the card of one tower or king tower that the player was given.
class SingleUnboxingPopup : public FullPopup {
 public:
  void SetContent(const AddedTower& tower);
  void SetContent(const AddedKingTower& king);
  void OnCreated() override;
  void OnCloseButtonPressed() { Close(); }
  void Preview() { SetContent(AddedTower{.towerType = VizaType::SolarWind, .amount = 12}); }

 private:
  void Show(const Sprite& picture, std::string_view name, int amount);

  Ref<Image> towerImage;
  Ref<Label> nameText, amountText;
  COMPONENT(SingleUnboxingPopup, FullPopup, towerImage, nameText, amountText, OnCloseButtonPressed, Preview)
};

}  // namespace Viza
