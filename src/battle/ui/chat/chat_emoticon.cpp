#include "battle/ui/chat/chat_emoticon.h"

#include "core/images/picture_names.h"

namespace Viza {

REGISTER_COMPONENT(ChatEmoticon);

void ChatEmoticon::ShowEmoticon(Emoticon::Types type) {
  currentType = type;
  animator->Play("Open");
}

void ChatEmoticon::ResetCurrentBubbleText() { emoticon->sprite = PictureNames::Emoticon(currentType); }

}  // namespace Viza
