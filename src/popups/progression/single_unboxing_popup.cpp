#include "popups/progression/single_unboxing_popup.h"

#include "core/sound/play_sound.h"
#include "widgets/cards/unboxing_card.h"

namespace Viza {

REGISTER_COMPONENT(SingleUnboxingPopup);

void SingleUnboxingPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
}

void SingleUnboxingPopup::SetContent(const AddedTower& tower) {
  card->SetAsViza(tower);
  PlaySound("ChestUnboxLand");
}

void SingleUnboxingPopup::SetContent(const AddedKingTower& king) {
  card->SetAsKingTower(king);
  PlaySound("ChestUnboxLand");
}

}  // namespace Viza
