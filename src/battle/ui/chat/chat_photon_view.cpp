#include "battle/ui/chat/chat_photon_view.h"

#include "battle/core/read_values.h"
#include "online/rooms/room_client.h"

namespace Viza {

REGISTER_COMPONENT(ChatPhotonView);

static void CallOther(std::string_view name, std::string value) {
  const Room* room = RoomClient::Instance().CurrentRoom();
  const RoomMember* self = room ? room->LocalMember() : nullptr;
  if (RoomMember* other = self ? self->Next() : nullptr) other->Call(name, {std::move(value)});
}

void ChatPhotonView::SendChat(const std::string& text) { CallOther("ChatMessage", text); }
void ChatPhotonView::SendEmoticon(Emoticon::Types type) {
  CallOther("ChatEmoticon", std::string(NameOf(type)));
}

std::string ShortenedMessage(const std::string& text) {
  constexpr std::size_t kMostLetters = 80;
  std::size_t letters = 0, end = 0;
  for (; end < text.size(); ++end) {
    const bool isStart = (text[end] & 0xC0) != 0x80;
    if (isStart && ++letters > kMostLetters) break;
  }
  return text.substr(0, end);
}

void ChatPhotonView::OnCall(const std::string& name, const RoomValues& values, RoomMember*) {
  if (name != "ChatMessage" && name != "ChatEmoticon") return;
  const auto told = ReadValues<std::string>(values);
  if (!told) return;
  const std::string& text = std::get<0>(*told);
  if (name == "ChatMessage") return ChatMessage.Raise(ShortenedMessage(text));
  if (const auto type = ValueOf<Emoticon::Types>(text)) ChatEmoticon.Raise(*type);
}

}  // namespace Viza
