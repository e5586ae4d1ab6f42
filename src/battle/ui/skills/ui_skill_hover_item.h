#pragma once
#include "engine/draw/label.h"

namespace Viza {

class SkillImpl;

/// What a king's skill does, while its button is held.
class UISkillHoverItem : public Component {
 public:
  void SetupSkill(const SkillImpl& skill);

 private:
  Ref<Label> skillNameText, skillDescText;
  COMPONENT(UISkillHoverItem, Component, skillNameText, skillDescText)
};

}  // namespace Viza
