#include "popups/progression/single_unboxing_popup.h"

#include "core/images/picture_names.h"
#include "engine/format.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(SingleUnboxingPopup);

void SingleUnboxingPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
}

void SingleUnboxingPopup::SetContent(const AddedTower& tower) {
  towerImage->sprite = PictureNames::TowerCard(tower.towerType);
  nameText->text = Texts::GetVizaInfo(tower.towerType).fullName;
  amountText->text = Format("× {0:N0}", tower.amount);
}

}  // namespace Viza
