#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

/// Shows the time until a skill is ready again, with a shrinking cover and the seconds. Flashes when it is
/// ready.
class UISkillCooltime : public Component {
 public:
  /// All values are in milliseconds. `end` and `now` are on the battle's clock.
  void SetCooltime(float end, float now, float cooltime);
  void SetNoCool();
  void DisableEffect();

 private:
  Ref<Image> cooltimeCover;
  Ref<Label> cooltimeLabel;
  Ref<SceneObject> fxAvailableSkill;
  bool m_isCooling = true;
  int m_shownSeconds = -1;
  COMPONENT(UISkillCooltime, Component, cooltimeCover, cooltimeLabel, fxAvailableSkill)
};

}  // namespace Viza
