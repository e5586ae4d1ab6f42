#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

/// The time until a skill can be cast again: a cover that shrinks, and the seconds. A flash tells that it is
/// ready.
class UISkillCooltime : public Component {
 public:
  /// In milliseconds of the battle's clock.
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
