#pragma once
#include "engine/draw/image.h"
#include "rules/towers/skill_types.h"

namespace Viza {

/// A slot for one of a king's skills. Looks empty without a skill.
class UIDeckSkillIcon : public Component {
 public:
  void SetIconImage(VimoSkill skill);
  void SetUnused();

 private:
  Ref<Image> skillIconImage;
  COMPONENT(UIDeckSkillIcon, Component, skillIconImage)
};

}  // namespace Viza
