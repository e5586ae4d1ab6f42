#include "online/rooms/room.h"

#include "engine/string_utils.h"
#include "online/rooms/room_client.h"

namespace Viza {

RoomMember::RoomMember(Room& room, int actorNumber, std::string userId)
    : m_room(&room),
      m_actorNumber(actorNumber),
      m_userId(std::move(userId)),
      m_properties(room.m_propertyNames) {}

bool RoomMember::IsLocal() const { return m_actorNumber == m_room->m_localActor; }
bool RoomMember::IsMaster() const { return m_actorNumber == m_room->m_masterActor; }

RoomMember* RoomMember::NextMember() const {
  const auto& members = m_room->m_members;
  if (members.size() < 2) return nullptr;
  for (const auto& member : members)
    if (member->m_actorNumber > m_actorNumber) return member.get();
  return members.front().get();
}

void RoomMember::SetProperties(RoomTable change) {
  m_room->m_client.WriteProperties(m_properties, m_actorNumber, std::move(change), false);
}

void RoomMember::Call(std::string_view name, RoomValues values) {
  m_room->m_client.Call(m_actorNumber, name, std::move(values));
}

const std::string& Room::Name() const {
  static const RoomPropertyKey kNameKey{std::string(kRoomNameKey)};
  const RoomValue* value = m_properties.Find(kNameKey);
  const auto* name = value ? value->As<std::string>() : nullptr;
  return name ? *name : m_name;
}
std::int32_t Room::NameHash() const { return HashOf(Name()); }

RoomMember* Room::FindMember(int actorNumber) const {
  for (const auto& member : m_members)
    if (member->ActorNumber() == actorNumber) return member.get();
  return nullptr;
}

bool Room::HasBattleStarted() const {
  static const RoomPropertyKey kStartedKey{std::string(kBattleStartedKey)},
      kLoadedKey{std::string(kBattleLoadedKey)};
  return m_client.IsOffline() ? LocalMember()->Properties().Get<int>(kLoadedKey) == 1
                              : m_properties.Get<bool>(kStartedKey);
}

void Room::SetOpen(bool isOpen) { m_client.SetOpen(isOpen); }
void Room::SetMaster(const RoomMember& member) { m_client.GiveMaster(member.ActorNumber()); }

void Room::SetProperties(RoomTable change, bool forward) {
  m_client.WriteProperties(m_properties, 0, std::move(change), forward);
}

}  // namespace Viza
