/*
 * Stores the type together with its picture, so that after Bind, Type() matches what is displayed.
 */
#include "widgets/emoticons/ui_emoticon.h"

#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(UIEmoticon);

void UIEmoticon::Bind(Emoticon::Types newType) {
  type = newType;
  emoticon->sprite = UIPools::GetEmoticonSprite(newType);
}

}  // namespace Viza
