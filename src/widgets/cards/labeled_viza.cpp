#include "widgets/cards/labeled_viza.h"

#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(LabeledViza);

void LabeledViza::SetViza(VizaType type, int classLevel, bool cardImage) {
  SimpleViza::SetViza(type, classLevel, cardImage);
  SetLevelActive(false);
}

void LabeledViza::SetKingTower(KingTowerType type) {
  vizaImage->sprite = UIPools::GetKingSprite(type);
  SetLevelActive(false);
}

void LabeledViza::SetLabel(std::string_view text) { labelText->text = text; }

void LabeledViza::Show() { animator->Play("Show"); }
void LabeledViza::HideBeforeShow() { animator->Play("BeforeShow"); }

}  // namespace Viza
