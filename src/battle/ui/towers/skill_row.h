#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/skill_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

struct TowerSkill;

/// Describes a skill of a tower or king.
class SkillRow : public Component {
 public:
  /// Shows a tower's skill. It is marked as locked until the tower has the skill's class level.
  void Show(const TowerSkill& skill, Rarity rarity, int classLevel);
  /// Shows a king's skill. `showsEffectKind` shows the kind of its effect beside the title, instead of the
  /// cooldown. `canGrow` also shows what the next level adds.
  void Show(VimoSkill skill, int classLevel, bool showsEffectKind = false, bool canGrow = false);
  void SetupHasNoSkill();

 private:
  Ref<Image> skillIcon;
  Ref<Image> effectIcon;  // the kind of effect of a king's skill; null in some templates
  Ref<Label> titleText, descText, levelText;
  Ref<SceneObject> lockObject;
  COMPONENT(SkillRow, Component, skillIcon, effectIcon, titleText, descText, levelText, lockObject)
};

}  // namespace Viza
