#include "lobby/chat/member_message_component.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/layout.h"
#include "engine/unicode.h"
#include "player/backend/clan_component.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(MemberMessageComponent);

static bool HasPassQuorin(const ClanMessage& message) {
  const SharedClan& clan = ClanComponent::Data;
  const ClanMember* member = clan ? clan->Members.Find(message.sender) : nullptr;
  return member && member->PassQuori;
}

void MemberMessageComponent::Show(const ClanMessage& message) {
  const bool isMine = IsMine(message), isEmoji = message.type == ClanMessageTypes::MemberEmoji;
  Object().Get<VerticalGroup>()->alignment.x = isMine ? 1 : 0;
  const bool showsName = !isMine || !isEmoji;
  nickNameLabel->Object().SetActive(showsName);
  nickNameLabel->text = static_cast<const MemberMessage&>(message).nickname;
  passQuorin->SetActive(showsName && HasPassQuorin(message));
  emoji->Object().SetActive(isEmoji);
  bubble->Object().SetActive(!isEmoji);
  if (isEmoji) {
    emoji->sprite = UIPools::GetEmoticonSprite(message.msg);
  } else {
    ShowText(message.msg, isMine);
  }
}

/// Shows the text and fits the bubble's width to it. Long texts wrap.
void MemberMessageComponent::ShowText(const std::string& text, bool isMine) {
  constexpr float kMaxTextWidth = 720;
  static const Colour kOwnMessageColour = *Colour::FromHtml("#D2BBFF");
  messageLabel->text = text;
  messageLabel->isRightToLeft = Engine::BeginsRightToLeft(text);
  messageLabel->Object().SetSize({std::ceil(std::min(kMaxTextWidth, messageLabel->PreferredSize().x)), 0});
  bubble->colour = isMine ? kOwnMessageColour : kWhite;
}

}  // namespace Viza
