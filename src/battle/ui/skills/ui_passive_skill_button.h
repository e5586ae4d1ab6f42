#pragma once
#include <vector>

#include "battle/core/passive_effect_params.h"
#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"
#include "engine/motion/animator.h"

namespace Viza {

class GainSPEffect;
class UISkillHoverItem;

/// The king's passive skill: tells what it does while it is held, and when it has acted.
class UIPassiveSkillButton : public SideWidget {
 public:
  void PassiveActivated(const PassiveEffectParams& params);
  void OnFrame() override;
  void OnPress();
  void OnRelease();

 private:
  Ref<SceneObject> root, effects;
  Ref<Image> skillImage;
  Ref<UISkillHoverItem> skillInfo;
  Ref<Animator> animator;
  Ref<Player> m_player;                        // whose skill is listened to
  std::vector<Ref<GainSPEffect>> effectQueue;  // the first to end comes first
  COMPONENT(UIPassiveSkillButton, SideWidget, root, effects, skillImage, skillInfo, animator, OnPress,
            OnRelease)
};

}  // namespace Viza
