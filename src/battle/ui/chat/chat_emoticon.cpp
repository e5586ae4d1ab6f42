#include "battle/ui/chat/chat_emoticon.h"

#include "core/images/picture_names.h"

namespace Viza {

REGISTER_COMPONENT(ChatEmoticon);

void ChatEmoticon::ShowEmoticon(Emoticon::Types type) {
  emoticon->sprite = PictureNames::Emoticon(type);
  animator->Play("Open");
}

}  // namespace Viza
