// The part of the room service that handles the objects shared by all members of a room, and the calls that
// members send to each other.
#include <algorithm>

#include "services/rooms/room_service_room.h"

namespace Viza {

static constexpr std::size_t kMaxObjects = 1'024;
// In bytes: the most memory for the path and the values of an object, and the largest state of an object.
static constexpr std::size_t kMaxObjectBytes = 1'024;

static std::size_t MemoryOf(const ToServer::Instantiate& object) {
  return MemoryOf(object.path) + MemoryOf(object.values);
}

/// The memory that the room reserves for an object. The entry counts twice, because the list's capacity can
/// be twice its size.
static std::int64_t GetReservedMemory(const ToServer::Instantiate& object) {
  return static_cast<std::int64_t>(2 * sizeof(ToClient::Instantiated) + MemoryOf(object) + kMaxObjectBytes);
}

static bool HasNoMonsters(const std::vector<ToClient::Instantiated>& objects) {
  return std::ranges::none_of(objects, [](const ToClient::Instantiated& instantiated) {
    return instantiated.object.path.starts_with("Enemy/") || instantiated.object.path.starts_with("Boss/");
  });
}

/// Adds an object to the room. If the object is refused, notifies the sender, who has already created it.
/// Members other than the master may create objects too, because their dice throw things. But they can't once
/// the room has a quarter of `kMaxObjects`. The rest is for the master's monsters.
bool RoomService::Handle(Session& session, int connection, ToServer::Instantiate& request,
                         std::int64_t nowMilliseconds) {
  if (!session.room) return false;
  Room& room = *session.room;
  const std::size_t maxObjects = session.IsMaster() ? kMaxObjects : kMaxObjects / 4;
  const bool isOwnNumber = request.number - session.member->firstObjectNumber < kObjectNumbersPerEntry;
  if (!isOwnNumber || room.objects.size() >= maxObjects || MemoryOf(request) > kMaxObjectBytes ||
      room.FindObject(request.number) || !room.memoryReservation.TryReserve(GetReservedMemory(request))) {
    SendTo(connection, ToClient::Destroyed{request.number});
    return false;
  }
  if (session.IsMaster()) room.battle.OnObjectsChanged(HasNoMonsters(room.objects), nowMilliseconds);
  room.objects.push_back({session.member->actor, std::move(request), 0, {}});
  Broadcast(room, room.objects.back(), session.member);
  return true;
}

/// Removes an object if the sender is the master. Otherwise sends the object back, because the sender has
/// already removed it on its side.
bool RoomService::Handle(Session& session, int connection, ToServer::Destroy& request,
                         std::int64_t nowMilliseconds) {
  if (!session.room) return false;
  const ToClient::Instantiated* object = session.room->FindObject(request.number);
  if (!object) return false;
  if (!session.IsMaster()) {
    SendTo(connection, *object);
    return true;
  }
  session.room->memoryReservation.Release(GetReservedMemory(object->object));
  session.room->objects.erase(session.room->objects.begin() + (object - session.room->objects.data()));
  session.room->battle.OnObjectsChanged(HasNoMonsters(session.room->objects), nowMilliseconds);
  Broadcast(*session.room, ToClient::Destroyed{request.number}, session.member);
  return true;
}

/// Passes the new states of objects on, and keeps the last state of each for members who enter later.
bool RoomService::Handle(Session& session, int, ToServer::ObjectStates& request,
                         std::int64_t nowMilliseconds) {
  if (!session.room) return false;
  if (!session.IsMaster()) return true;  // the sender may have been the master when sending this
  RoomReader all(request.states);
  Bytes state;
  for (std::uint32_t number = 0; !all.AtEnd();) {
    if (!all.Get(number) || !all.Get(state)) return false;
    ToClient::Instantiated* object = session.room->FindObject(number);
    if (!object) continue;  // its creation may have been refused
    session.room->battle.OnObjectsChanged(false, nowMilliseconds);
    object->stateAt = request.sentAt;
    object->state.swap(state);
  }
  Broadcast(*session.room, request, session.member, Delivery::Latest);
  return true;
}

bool RoomService::Handle(Session& session, int, ToServer::Call& request, std::int64_t) {
  if (!session.room || !session.room->IsActive(request.target)) return false;
  SendTo(session.room->FindActor(request.target)->connection,
         ToClient::Called{session.member->actor, std::move(request.name), std::move(request.values)});
  return true;
}

}  // namespace Viza
