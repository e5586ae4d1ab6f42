#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"

namespace Viza {

class KingTowerBase;
class SkillImpl;

/// Base of the buttons of a king's skills. A king without such a skill has no button.
class UISkillButtonBase : public SideWidget {
 public:
  bool IsBinded() const { return root->OwnActive(); }

 protected:
  /// Null until the side's king stands.
  KingTowerBase* Caster() const;
  /// In each frame, for the king comes later than his button. Null: he has no such skill.
  void Bind(const SkillImpl* skill);

 private:
  void SetupView(const SkillImpl& skill);
  void SetupNoSkill() { root->SetActive(false); }

  Ref<SceneObject> root;
  Ref<Image> skillImage;
  COMPONENT(UISkillButtonBase, SideWidget, root, skillImage)
};

}  // namespace Viza
