#pragma once
#include "engine/draw/image.h"
#include "rules/towers/skill_types.h"

namespace Viza {

/// A place for one of a king's skills; without one it shows an empty socket.
class UIDeckSkillIcon : public Component {
 public:
  void SetIconImage(VimoSkill skill);
  void SetUnused();

 private:
  Ref<Image> skillIconImage;
  COMPONENT(UIDeckSkillIcon, Component, skillIconImage)
};

}  // namespace Viza
