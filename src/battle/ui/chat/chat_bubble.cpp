#include "battle/ui/chat/chat_bubble.h"

namespace Viza {

REGISTER_COMPONENT(ChatBubble);

void ChatBubble::ShowBubble(const std::string& message) {
  currentText = message;
  animator->Play("Open");
}

}  // namespace Viza
