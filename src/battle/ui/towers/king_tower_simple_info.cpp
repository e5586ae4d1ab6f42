#include "battle/ui/towers/king_tower_simple_info.h"

#include "battle/ui/towers/ui_king_tower_info.h"
#include "core/images/picture_names.h"
#include "engine/format.h"
#include "texts/enum_texts.h"
#include "texts/towers.h"

namespace Viza {

REGISTER_COMPONENT(KingTowerSimpleInfo);

void KingTowerSimpleInfo::SetupAndOpen(KingTowerType type, int classLevel) {
  OnFrame();
  if (!m_subject.TryOpen({type, classLevel})) return;
  panel->SetActive(true);
  kingImage->sprite = PictureNames::King(type);
  towerNameText->text = Texts::GetKingTextInfo(type).fullName;
  towerLevelText->text = Format(Texts::classText(), classLevel);
  kingTowerInfo->Setup(type, classLevel, false);
}

void KingTowerSimpleInfo::Close() {
  m_subject.Close();
  panel->SetActive(false);
}

void KingTowerSimpleInfo::OnFrame() {
  if (m_subject.ConsumeTouch()) Close();
}

}  // namespace Viza
