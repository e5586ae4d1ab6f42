#include "online/rooms/room.h"

#include "engine/string_utils.h"
#include "online/rooms/room_client.h"

namespace Viza {

RoomMember::RoomMember(Room& room, int actorNumber, std::string userId)
    : m_room(&room), m_actorNumber(actorNumber), m_userId(std::move(userId)), m_properties(room.m_names) {}

bool RoomMember::IsLocal() const { return m_actorNumber == m_room->m_localActor; }
bool RoomMember::IsMaster() const { return m_actorNumber == m_room->m_masterActor; }

RoomMember* RoomMember::Next() const {
  const auto& members = m_room->m_members;
  if (members.size() < 2) return nullptr;
  for (const auto& member : members)
    if (member->m_actorNumber > m_actorNumber) return member.get();
  return members.front().get();
}

void RoomMember::SetProperties(RoomTable change) {
  m_room->m_client.Write(m_properties, m_actorNumber, std::move(change), false);
}

void RoomMember::Call(std::string_view name, RoomValues values) {
  m_room->m_client.Call(m_actorNumber, name, std::move(values));
}

const std::string& Room::Name() const {
  static const RoomKey kTold{std::string(kRoomName)};
  const RoomValue* told = m_properties.Find(kTold);
  const auto* name = told ? told->As<std::string>() : nullptr;
  return name ? *name : m_name;
}
std::int32_t Room::Hash() const { return HashOf(Name()); }

RoomMember* Room::FindMember(int actorNumber) const {
  for (const auto& member : m_members)
    if (member->ActorNumber() == actorNumber) return member.get();
  return nullptr;
}

bool Room::HasBegun() const {
  static const RoomKey kTold{std::string(kBegun)}, kOwn{std::string(kReady)};
  return m_client.IsOffline() ? LocalMember()->Properties().Get<int>(kOwn) == 1
                              : m_properties.Get<bool>(kTold);
}

void Room::SetOpen(bool isOpen) { m_client.SetOpen(isOpen); }
void Room::SetMaster(const RoomMember& member) { m_client.GiveMaster(member.ActorNumber()); }

void Room::SetProperties(RoomTable change, bool forward) {
  m_client.Write(m_properties, 0, std::move(change), forward);
}

}  // namespace Viza
