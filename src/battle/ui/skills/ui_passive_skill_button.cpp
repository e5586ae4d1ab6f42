#include "battle/ui/skills/ui_passive_skill_button.h"

#include "battle/core/towers/king_tower_base.h"
#include "battle/ui/skills/passive_effect.h"
#include "battle/ui/skills/ui_skill_hover_item.h"

namespace Viza {

REGISTER_COMPONENT(UIPassiveSkillButton);

const SkillImpl* UIPassiveSkillButton::GetSkill() const {
  const KingTowerBase* king = Caster();
  return king ? king->GetFirstPassiveSkill() : nullptr;
}

void UIPassiveSkillButton::OnFrame() {
  Player* player = GetPlayer();
  if (effectPools && player && m_player != player) {
    m_player = player;
    player->OnPlayerPassiveActivate.Set(
        this, [this](const PassiveEffectParams& params) { PassiveActivated(params); });
  }
  Bind(GetSkill());
}

void UIPassiveSkillButton::OnPress() {
  if (const SkillImpl* skill = GetSkill()) skillInfo->SetupSkill(*skill);
}
void UIPassiveSkillButton::OnRelease() { skillInfo->Object().SetActive(false); }

void UIPassiveSkillButton::PassiveActivated(const PassiveEffectParams& params) {
  SceneObject* effect = effectPools->Instantiate("UIPassiveEffect/" + std::string(NameOf(params.Skill)));
  if (!effect) return;
  animator->SetTrigger("Activated");
  effect->SetActive(true);
  effect->Get<PassiveEffect>()->SetEffect(params);
}

}  // namespace Viza
