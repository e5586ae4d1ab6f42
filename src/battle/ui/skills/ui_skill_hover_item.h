#pragma once
#include "engine/draw/label.h"

namespace Viza {

class SkillImpl;

/// Describes a king's skill while its button is held.
class UISkillHoverItem : public Component {
 public:
  void SetupSkill(const SkillImpl& skill);

 private:
  Ref<Label> skillNameText, skillDescText;
  COMPONENT(UISkillHoverItem, Component, skillNameText, skillDescText)
};

}  // namespace Viza
