#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/skill_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

struct TowerSkill;

/// What a skill does, in words and true numbers.
class SkillRow : public Component {
 public:
  /// Of a tower; below the skill's level it is still locked.
  void Show(const TowerSkill& skill, Rarity rarity, int classLevel);
  /// Of a king. Beside its title stands how long it loads, or else what sort of effect it has; `canGrow`: and
  /// beside its numbers, what the next level adds.
  void Show(VimoSkill skill, int classLevel, bool tellsEffect = false, bool canGrow = false);
  /// Of a king who has none.
  void SetupHasNoSkill();

 private:
  Ref<Image> skillIcon;
  Ref<Image> effectIcon;  // what a king's skill works on; absent in small rows
  Ref<Label> titleText, descText, levelText;
  Ref<SceneObject> lockObject;
  COMPONENT(SkillRow, Component, skillIcon, effectIcon, titleText, descText, levelText, lockObject)
};

}  // namespace Viza
