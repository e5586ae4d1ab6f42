#include "popups/progression/single_unboxing_popup.h"

#include "core/images/picture_names.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(SingleUnboxingPopup);

void SingleUnboxingPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
}

void SingleUnboxingPopup::SetContent(const AddedTower& tower) {
  Show(PictureNames::TowerCard(tower.towerType), Texts::GetVizaInfo(tower.towerType).fullName, tower.amount);
}

void SingleUnboxingPopup::SetContent(const AddedKingTower& king) {
  Show(PictureNames::King(king.kingTowerType) + "_hero", Texts::GetKingTextInfo(king.kingTowerType).fullName,
       king.amount);
}

void SingleUnboxingPopup::Show(const Sprite& picture, std::string_view name, int amount) {
  PlaySound("Purchased");
  towerImage->sprite = picture;
  nameText->text = name;
  amountText->text = Format("× {0:N0}", amount);
}

}  // namespace Viza
