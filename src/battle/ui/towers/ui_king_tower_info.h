#pragma once
#include <vector>

#include "engine/component_type.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class InfoItem;
class SkillRow;

/// What a king does at a class level: his shots and his skills.
class UIKingTowerInfo : public Component {
 public:
  /// `canGrow`: also what the next level adds.
  void Setup(KingTowerType type, int classLevel, bool canGrow);
  /// Shows at his numbers what the level that he has just reached has added.
  void TriggerUpgradeEffect();

 private:
  void ShowAttack(int classLevel, bool canGrow);
  void ShowSkills(KingTowerType type, int classLevel, bool canGrow);

  Ref<SceneObject> columns;                // the heading of what is added
  std::vector<Ref<InfoItem>> detailItems;  // damage, speed, and how long the skill loads
  std::vector<Ref<SkillRow>> skillItems;
  COMPONENT(UIKingTowerInfo, Component, columns, detailItems, skillItems)
};

}  // namespace Viza
