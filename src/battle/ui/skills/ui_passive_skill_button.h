#pragma once
#include "battle/core/passive_effect_params.h"
#include "battle/ui/skills/ui_skill_button_base.h"
#include "core/objects/object_pools.h"
#include "engine/motion/animator.h"

namespace Viza {

class UISkillHoverItem;

/// The king's passive skill: tells what it does while it is held, and when it has acted. The opponent's is
/// only looked at.
class UIPassiveSkillButton : public UISkillButtonBase {
 public:
  void PassiveActivated(const PassiveEffectParams& params);
  void OnFrame() override;
  void OnPress();
  void OnRelease();

 private:
  const SkillImpl* GetSkill() const;

  Ref<ObjectPools> effects;  // by the skill's name; most have nothing to show
  Ref<UISkillHoverItem> skillInfo;
  Ref<Animator> animator;
  Ref<Player> m_player;  // whose skill is listened to
  COMPONENT(UIPassiveSkillButton, UISkillButtonBase, effects, skillInfo, animator, OnPress, OnRelease)
};

}  // namespace Viza
