#include "battle/ui/skills/ui_active_skill_button.h"

#include "battle/core/towers/king_tower_base.h"
#include "battle/ui/skills/ui_skill_cooltime.h"
#include "core/sound/play_sound.h"

namespace Viza {

REGISTER_COMPONENT(UIActiveSkillButton);

float UIActiveSkillButton::GetCooltimeMilliseconds(const SkillImpl& skill) const {
  return 1000 * skill.GetRealSkillCoolTime(GetPlayer()->KingTowerSkillCooltimeDecreaseRate);
}

float UIActiveSkillButton::GetReadyTime(const SkillImpl& skill) const {
  return skill.EndTimestamp() + GetCooltimeMilliseconds(skill);
}

void UIActiveSkillButton::OnFrame() {
  const KingTowerBase* king = Caster();
  const SkillImpl* skill = king ? king->GetFirstActiveSkill() : nullptr;
  Bind(skill);
  if (!skill) return;
  skillUsingOnField->SetActive(skill->IsEffecting);
  if (skill->IsEffecting) return cooltime->DisableEffect();
  if (GetBattle()->GSM->IsEndSquenceState()) return;
  const auto now = static_cast<float>(GetBattle()->GSM->GameTimestamp());
  if (GetReadyTime(*skill) > now) {
    cooltime->SetCooltime(GetReadyTime(*skill), now, GetCooltimeMilliseconds(*skill));
  } else {
    cooltime->SetNoCool();
  }
}

void UIActiveSkillButton::OnClickSkill() {
  KingTowerBase* king = Caster();
  if (!king) return;
  const int now = GetBattle()->GSM->GameTimestamp();
  if (!king->CanUseFirstSkill(now)) return refusalAnimator->SetTrigger("Shake");
  PlaySound(king->TryCastFirstSkill(now) ? "Button" : "Error1");
}

}  // namespace Viza
