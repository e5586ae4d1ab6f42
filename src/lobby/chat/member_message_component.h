#pragma once
#include "engine/draw/image.h"
#include "lobby/chat/clan_message_component.h"

namespace Viza {

/// What a member has written, in a bubble, or his emoticon. The player's own stand on the right.
class MemberMessageComponent : public ClanMessageComponent {
 protected:
  void Show(const ClanMessage& message) override;

 private:
  void ShowText(const std::string& text, bool isMine);

  Ref<Label> nickNameLabel, messageLabel;
  Ref<SceneObject> passQuorin;  // for those who hold the season pass
  Ref<Image> bubble, emoji;
  COMPONENT(MemberMessageComponent, ClanMessageComponent, nickNameLabel, messageLabel, passQuorin, bubble,
            emoji)
};

}  // namespace Viza
