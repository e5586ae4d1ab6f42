#include "battle/ui/chat/chat_photon_view.h"

#include "battle/core/read_values.h"
#include "battle/core/rpc_message_sender.h"
#include "engine/format.h"
#include "engine/log.h"
#include "rules/rewards/emoticon_types.h"

namespace Viza {

REGISTER_COMPONENT(ChatPhotonView);

using Sender = RPCMessageSender;

void ChatPhotonView::SendChat(const std::string& text) { Sender::SendMessage(Sender::ChatMessage, {text}); }
void ChatPhotonView::SendEmoticon(Emoticon::Types type) {
  Sender::SendMessage(Sender::ChatEmoticon, {std::string(NameOf(type))});
}

std::string ShortenMessage(const std::string& text) {
  constexpr std::size_t kMaxCharacters = 80;
  std::size_t characterCount = 0, end = 0;
  for (; end < text.size(); ++end) {
    const bool isCharacterStart = (text[end] & 0xC0) != 0x80;
    if (isCharacterStart && ++characterCount > kMaxCharacters) break;
  }
  return text.substr(0, end);
}

void ChatPhotonView::OnRemoteCall(const std::string& name, const RoomValues& values, RoomMember*) {
  if (name != Sender::ChatMessage && name != Sender::ChatEmoticon) return;
  const auto received = ReadValues<std::string>(values);
  if (!received) return;
  const std::string& text = std::get<0>(*received);
  if (name == Sender::ChatMessage) {
    const std::string shown = ShortenMessage(text);
    Log("chat " + shown);
    ChatMessage.Raise(shown);
  } else if (const auto type = ValueOf<Emoticon::Types>(text)) {
    Log(Format("chat emoticon {0}", *type));
    ChatEmoticon.Raise(*type);
  }
}

}  // namespace Viza
