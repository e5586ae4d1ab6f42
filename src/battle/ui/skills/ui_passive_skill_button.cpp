#include "battle/ui/skills/ui_passive_skill_button.h"

#include <algorithm>

#include "battle/core/towers/king_tower_base.h"
#include "battle/ui/skills/gain_sp_effect.h"
#include "battle/ui/skills/ui_skill_hover_item.h"

namespace Viza {

REGISTER_COMPONENT(UIPassiveSkillButton);

static const SkillImpl* PassiveSkillOf(const Player* player) {
  const KingTowerBase* king = player ? player->VizaField.KingTower() : nullptr;
  return king ? king->GetFirstPassiveSkill() : nullptr;
}

void UIPassiveSkillButton::OnFrame() {
  Player* player = GetPlayer();
  if (player && m_player != player) {
    m_player = player;
    player->OnPlayerPassiveActivate.Set(
        this, [this](const PassiveEffectParams& params) { PassiveActivated(params); });
  }
  const SkillImpl* skill = PassiveSkillOf(player);
  root->SetActive(skill != nullptr);
  if (skill && skillImage->sprite.Name() != skill->data.SkillSprite)
    skillImage->sprite = skill->data.SkillSprite;
}

void UIPassiveSkillButton::OnPress() {
  if (const SkillImpl* skill = PassiveSkillOf(GetPlayer())) skillInfo->SetupSkill(*skill);
}
void UIPassiveSkillButton::OnRelease() { skillInfo->Object().SetActive(false); }

void UIPassiveSkillButton::PassiveActivated(const PassiveEffectParams& params) {
  if (params.Skill != VimoSkill::DoubleSP) return;  // the only one with something to show
  animator->SetTrigger("Activated");
  if (effectQueue.empty() || effectQueue.front()->Object().OwnActive()) {
    effectQueue.insert(effectQueue.begin(),
                       Instantiate("battle/GainSPEffect", effects.Get()).Get<GainSPEffect>());
  }
  std::ranges::rotate(effectQueue, effectQueue.begin() + 1);
  effectQueue.back()->SetEffect(params);
}

}  // namespace Viza
