#pragma once
#include "engine/draw/image.h"
#include "lobby/chat/clan_message_component.h"

namespace Viza {

/// Shows a member's text in a bubble, or their emoticon. The player's own messages are on the right.
class MemberMessageComponent : public ClanMessageComponent {
 protected:
  void Show(const ClanMessage& message) override;

 private:
  void ShowText(const std::string& text, bool isMine);

  Ref<Label> nickNameLabel, messageLabel;
  Ref<SceneObject> passQuorin;  // marks members with the season pass
  Ref<Image> bubble, emoji;
  COMPONENT(MemberMessageComponent, ClanMessageComponent, nickNameLabel, messageLabel, passQuorin, bubble,
            emoji)
};

}  // namespace Viza
