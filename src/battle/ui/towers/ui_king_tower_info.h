#pragma once
#include <vector>

#include "engine/component_type.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class InfoItem;
class SkillRow;

/// Shows the attack and the skills of a king at a class level.
class UIKingTowerInfo : public Component {
 public:
  /// With `canGrow`, also shows what the next level adds.
  void Setup(KingTowerType type, int classLevel, bool canGrow);
  /// Shows, with an animation, what an upgrade has added to the attack.
  void TriggerUpgradeEffect();

 private:
  void ShowAttack(int classLevel, bool canGrow);
  void ShowSkills(KingTowerType type, int classLevel, bool canGrow);

  Ref<SceneObject> gainColumnHeading;
  std::vector<Ref<InfoItem>> detailItems;  // damage, speed and the skill's cooldown
  std::vector<Ref<SkillRow>> skillItems;
  COMPONENT(UIKingTowerInfo, Component, gainColumnHeading, detailItems, skillItems)
};

}  // namespace Viza
