#pragma once
#include "battle/core/passive_effect_params.h"
#include "battle/ui/skills/ui_skill_button_base.h"
#include "core/objects/object_pools.h"
#include "engine/motion/animator.h"

namespace Viza {

class UISkillHoverItem;

/// Shows the king's passive skill. The player's own button also describes the skill while it is held. When
/// the skill acts, that button shows an effect if `effectPools` has one for the skill.
class UIPassiveSkillButton : public UISkillButtonBase {
 public:
  void PassiveActivated(const PassiveEffectParams& params);
  void OnFrame() override;
  void OnPress();
  void OnRelease();

 private:
  const SkillImpl* GetSkill() const;

  Ref<ObjectPools> effectPools;  // a pool for each skill with an effect; null for the opponent
  Ref<UISkillHoverItem> skillInfo;
  Ref<Animator> animator;
  Ref<Player> m_player;  // the player whose events the button receives; null on the opponent's button
  COMPONENT(UIPassiveSkillButton, UISkillButtonBase, effectPools, skillInfo, animator, OnPress, OnRelease)
};

}  // namespace Viza
