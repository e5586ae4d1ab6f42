#pragma once
#include <string>

#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shows a message from one of the two players for a few seconds.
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
