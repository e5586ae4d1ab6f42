#pragma once
#include <string>

#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shows a player's message beside their name for a while.
class ChatBubble : public Component {
 public:
  void ShowBubble(const std::string& message);
  /// Called by the animation when the bubble begins to open.
  void ResetCurrentBubbleText() { text->text = currentText; }

 private:
  Ref<Label> text;
  Ref<Animator> animator;
  std::string currentText;
  COMPONENT(ChatBubble, Component, text, animator, ResetCurrentBubbleText)
};

}  // namespace Viza
