#include "battle/ui/results/room_result.h"

#include "online/rooms/room_client.h"

namespace Viza {

static const RoomKey kResult("result");

const RoomTable* RoomResult() {
  const Room* room = RoomClient::Instance().CurrentRoom();
  const RoomValue* result = room ? room->Properties().Find(kResult) : nullptr;
  return result ? result->As<RoomTable>() : nullptr;
}

bool IsLocalWin(const RoomTable& result) {
  const Room* room = RoomClient::Instance().CurrentRoom();
  const RoomMember* self = room ? room->LocalMember() : nullptr;
  return self && result.Get<std::string>("winner") == self->UserId();
}

}  // namespace Viza
