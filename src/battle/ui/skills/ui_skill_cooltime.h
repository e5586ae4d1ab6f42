#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

/// Covers a skill's button while the skill recharges. The player's own button also shows the seconds left,
/// and flashes when the skill is ready.
class UISkillCooltime : public Component {
 public:
  /// All values are in milliseconds. `end` and `now` are on the battle's clock.
  void SetCooltime(float end, float now, float cooltime);
  void SetNoCool();      // shows that the skill is ready
  void DisableEffect();  // hides the flash of a ready skill

 private:
  Ref<Image> cooltimeCover;
  Ref<Label> cooltimeLabel;
  Ref<SceneObject> fxAvailableSkill;
  bool m_isCoolingDown = true;
  int m_shownSeconds = -1;
  COMPONENT(UISkillCooltime, Component, cooltimeCover, cooltimeLabel, fxAvailableSkill)
};

}  // namespace Viza
