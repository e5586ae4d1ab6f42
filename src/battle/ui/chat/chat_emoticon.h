#pragma once
#include "engine/draw/image.h"
#include "engine/motion/animator.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// The emoticon that a player has sent, for a while beside the name.
class ChatEmoticon : public Component {
 public:
  void ShowEmoticon(Emoticon::Types type);
  /// Changes the picture, while nobody sees it. Called by the animation, which it shares with `ChatBubble`.
  void ResetCurrentBubbleText();

 private:
  Ref<Image> emoticon;
  Ref<Animator> animator;
  Emoticon::Types currentType{};
  COMPONENT(ChatEmoticon, Component, emoticon, animator, ResetCurrentBubbleText)
};

}  // namespace Viza
