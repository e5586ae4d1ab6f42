#include "battle/ui/towers/king_tower_simple_info.h"

#include "battle/ui/towers/ui_king_tower_info.h"
#include "core/images/picture_names.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "engine/ui/input.h"
#include "engine/world.h"
#include "texts/enum_texts.h"
#include "texts/towers.h"

namespace Viza {

REGISTER_COMPONENT(KingTowerSimpleInfo);

void KingTowerSimpleInfo::SetupAndOpen(KingTowerType type, int classLevel) {
  CloseOnTouch();
  if (m_closed == Told{type, classLevel}) return;
  m_told = {type, classLevel};
  panel->SetActive(true);
  kingImage->sprite = PictureNames::King(type);
  towerNameText->text = Texts::GetKingTextInfo(type).fullName;
  towerLevelText->text = Format(Texts::classText(), classLevel);
  kingTowerInfo->Setup(type, classLevel, false);
}

void KingTowerSimpleInfo::Close() {
  panel->SetActive(false);
  m_told.reset();
}

void KingTowerSimpleInfo::OnFrame() { CloseOnTouch(); }

/// Once for each touch: a tap that is over within a frame opens the panel before the panel's own frame.
void KingTowerSimpleInfo::CloseOnTouch() {
  const double now = World::Current().GetClock().RealTime();
  if (!CurrentInput().TouchBegan() || std::exchange(m_touchedAt, now) == now) return;
  m_closed = m_told;
  Close();
}

}  // namespace Viza
