#pragma once
#include "engine/draw/image.h"
#include "rules/towers/skill_types.h"

namespace Viza {

/// Shows the icon of one of a king's skills, or nothing.
class UIDeckSkillIcon : public Component {
 public:
  void SetIconImage(VimoSkill skill);
  void SetUnused();

 private:
  Ref<Image> skillIconImage;
  COMPONENT(UIDeckSkillIcon, Component, skillIconImage)
};

}  // namespace Viza
