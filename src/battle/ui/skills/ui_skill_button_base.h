#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"

namespace Viza {

class KingTowerBase;
class SkillImpl;

/// Base class of the buttons for a king's active and passive skill. A button is hidden if the king doesn't
/// have this kind of skill.
class UISkillButtonBase : public PlayerWidget {
 public:
  bool IsBinded() const { return root->IsSelfActive(); }

 protected:
  /// Returns the side's king. Null until it exists.
  KingTowerBase* Caster() const;
  /// Shows the skill, or hides the button if `skill` is null. Call this every frame, because the king may be
  /// created after the button.
  void Bind(const SkillImpl* skill);

 private:
  void SetupView(const SkillImpl& skill);
  void SetupNoSkill() { root->SetActive(false); }

  Ref<SceneObject> root;
  Ref<Image> skillImage;
  COMPONENT(UISkillButtonBase, PlayerWidget, root, skillImage)
};

}  // namespace Viza
