#pragma once
#include <string>

#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// What a player says, for a while beside the name.
class ChatBubble : public Component {
 public:
  void ShowBubble(const std::string& message);
  /// Called by its animation, while nobody sees it.
  void ResetCurrentBubbleText() { text->text = currentText; }

 private:
  Ref<Label> text;
  Ref<Animator> animator;
  std::string currentText;
  COMPONENT(ChatBubble, Component, text, animator, ResetCurrentBubbleText)
};

}  // namespace Viza
