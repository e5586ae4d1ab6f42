#pragma once
#include "battle/ui/skills/ui_skill_button_base.h"
#include "engine/motion/animator.h"

namespace Viza {

class UISkillCooltime;

/// Casts the king's active skill, and shows when it is ready again. The opponent's button can't be pressed.
class UIActiveSkillButton : public UISkillButtonBase {
 public:
  void OnClickSkill();
  void OnFrame() override;

 private:
  /// The skill's recharging time, and the time on the battle's clock at which it is ready. Both in
  /// milliseconds.
  float GetCooltimeMilliseconds(const SkillImpl& skill) const;
  float GetReadyTime(const SkillImpl& skill) const;

  Ref<SceneObject> skillUsingOnField;  // shown while the skill acts
  Ref<UISkillCooltime> cooltime;
  Ref<Animator> refusalAnimator;
  COMPONENT(UIActiveSkillButton, UISkillButtonBase, skillUsingOnField, cooltime, refusalAnimator,
            OnClickSkill)
};

}  // namespace Viza
