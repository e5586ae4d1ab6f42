#include "battle/core/rpc_message_sender.h"

#include "online/rooms/room_client.h"

namespace Viza {

void RPCMessageSender::SendMessage(std::string_view name, RoomValues values) {
  const Room* room = RoomClient::Instance().CurrentRoom();
  const RoomMember* self = room ? room->LocalMember() : nullptr;
  if (RoomMember* other = self ? self->NextMember() : nullptr) other->Call(name, std::move(values));
}

}  // namespace Viza
