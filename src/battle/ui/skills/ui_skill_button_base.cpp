#include "battle/ui/skills/ui_skill_button_base.h"

#include "battle/core/towers/king_tower_base.h"

namespace Viza {

KingTowerBase* UISkillButtonBase::Caster() const {
  const Player* player = GetPlayer();
  return player ? player->VizaField.KingTower() : nullptr;
}

void UISkillButtonBase::Bind(const SkillImpl* skill) {
  if (skill) return SetupView(*skill);
  SetupNoSkill();
}

void UISkillButtonBase::SetupView(const SkillImpl& skill) {
  root->SetActive(true);
  if (skillImage->sprite.Name() != skill.data.SkillSprite) skillImage->sprite = skill.data.SkillSprite;
}

}  // namespace Viza
