#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"
#include "engine/motion/animator.h"

namespace Viza {

class KingTowerBase;
class SkillImpl;
class UISkillCooltime;

/// Casts the king's skill, and shows when it can be cast again. The opponent's is only looked at. A king
/// without such a skill has no button.
class UIActiveSkillButton : public SideWidget {
 public:
  void OnClickSkill();
  void OnFrame() override;

 private:
  KingTowerBase* Caster() const;
  /// In milliseconds of the battle's clock.
  float GetCooltime(const SkillImpl& skill) const;
  float GetReadyTime(const SkillImpl& skill) const;

  Ref<SceneObject> root, skillUsingOnField;  // the latter is shown while the skill acts
  Ref<Image> skillImage;
  Ref<UISkillCooltime> cooltime;
  Ref<Animator> refusal;
  COMPONENT(UIActiveSkillButton, SideWidget, root, skillUsingOnField, skillImage, cooltime, refusal,
            OnClickSkill)
};

}  // namespace Viza
