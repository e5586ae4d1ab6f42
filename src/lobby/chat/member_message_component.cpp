#include "lobby/chat/member_message_component.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/layout.h"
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
  nickNameLabel->Object().SetActive(!isMine);
  nickNameLabel->text = static_cast<const MemberMessage&>(message).nickname;
  passQuorin->SetActive(!isMine && HasPassQuorin(message));
  emoji->Object().SetActive(isEmoji);
  bubble->Object().SetActive(!isEmoji);
  if (isEmoji) {
    emoji->sprite = UIPools::GetEmoticonSprite(message.msg);
  } else {
    ShowText(message.msg, isMine);
  }
}

/// A word that is longer than a line goes on in the next.
static std::string CutLongWords(Label& label, const std::string& text, float widest) {
  std::string cut, word;
  for (std::size_t i = 0, end = 0; i < text.size(); i = end) {
    end = i + 1;
    while (end < text.size() && static_cast<unsigned char>(text[end]) >> 6 == 2) ++end;
    const std::string letter = text.substr(i, end - i);
    word = letter == " " ? "" : word + letter;
    label.text = word;
    if (label.PreferredSize().x > widest) {
      cut += '\n';
      word = letter;
    }
    cut += letter;
  }
  return cut;
}

/// As wide as its text, which turns into further lines where the row ends.
void MemberMessageComponent::ShowText(const std::string& text, bool isMine) {
  constexpr float kWidest = 720;
  static const Colour kMine = *Colour::FromHtml("#D2BBFF");
  messageLabel->text = text;
  if (messageLabel->PreferredSize(kWidest).x > kWidest + 1)
    messageLabel->text = CutLongWords(*messageLabel, text, kWidest);
  messageLabel->Object().SetSize({std::ceil(std::min(kWidest, messageLabel->PreferredSize().x)), 0});
  bubble->colour = isMine ? kMine : kWhite;
}

}  // namespace Viza
