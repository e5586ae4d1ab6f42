#pragma once
#include "engine/draw/image.h"
#include "engine/motion/animator.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// Shows an emoticon from one of the two players for a few seconds.
class ChatEmoticon : public Component {
 public:
  void ShowEmoticon(Emoticon::Types type);
  /// Changes the picture. Called by the animation when the emoticon begins to open. Named like the function
  /// in `ChatBubble`, which uses the same animation.
  void ResetCurrentBubbleText();

 private:
  Ref<Image> emoticon;
  Ref<Animator> animator;
  Emoticon::Types currentType{};
  COMPONENT(ChatEmoticon, Component, emoticon, animator, ResetCurrentBubbleText)
};

}  // namespace Viza
