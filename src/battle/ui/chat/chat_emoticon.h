#pragma once
#include "engine/draw/image.h"
#include "engine/motion/animator.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// The emoticon that a player has sent, for a while beside the name.
class ChatEmoticon : public Component {
 public:
  void ShowEmoticon(Emoticon::Types type);
  void ResetCurrentBubbleText();  // called by its animation, while nobody sees it

 private:
  Ref<Image> emoticon;
  Ref<Animator> animator;
  Emoticon::Types currentType{};
  COMPONENT(ChatEmoticon, Component, emoticon, animator, ResetCurrentBubbleText)
};

}  // namespace Viza
