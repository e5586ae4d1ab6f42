#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ref.h"
#include "online/rooms/room_properties.h"

namespace Viza {

class Room;
class RoomClient;

/// A player in a room, connected or not.
class RoomMember : public Referable {
 public:
  RoomMember(Room& room, int actorNumber, std::string userId);

  int ActorNumber() const { return m_actorNumber; }
  const std::string& UserId() const { return m_userId; }
  bool IsLocal() const;
  bool IsMaster() const;
  /// Whether the member is away, but still has a place in the room.
  bool IsInactive() const { return m_isInactive; }
  /// The member with the next actor number; after the last one, the first. Null if there is no other member.
  RoomMember* NextMember() const;

  const RoomProperties& Properties() const { return m_properties; }
  /// Writes several properties as one change. Null removes a property.
  void SetProperties(RoomTable change);
  /// Calls RoomCallbacks::OnRemoteCall on this member's client only.
  void Call(std::string_view name, RoomValues values);

 private:
  friend class RoomClient;
  Room* m_room;
  int m_actorNumber;
  std::string m_userId;
  bool m_isInactive = false;
  RoomProperties m_properties;
};

/// The room that this client is in.
class Room {
 public:
  explicit Room(RoomClient& client) : m_client(client) {}
  Room(const Room&) = delete;

  /// The room's name. It is the same for all members, even if they have asked for the room by different
  /// names.
  const std::string& Name() const;
  /// A hash of the name, which is the same for all members.
  std::int32_t NameHash() const;
  int MaxPlayers() const { return m_maxPlayers; }
  bool IsOpen() const { return m_isOpen; }
  /// Asks the server to accept or refuse new members. It ignores this, because it closes rooms by itself.
  void SetOpen(bool isOpen);

  /// All members, sorted by actor number, including inactive ones.
  const std::vector<std::unique_ptr<RoomMember>>& Members() const { return m_members; }
  RoomMember* FindMember(int actorNumber) const;
  RoomMember* LocalMember() const { return FindMember(m_localActor); }
  RoomMember* Master() const { return FindMember(m_masterActor); }
  /// Whether all members have loaded the battle. Offline, only this client needs to load it.
  bool HasBattleStarted() const;
  /// Gives the role of master to another active member. This client stops acting as master at once.
  void SetMaster(const RoomMember& member);

  const RoomProperties& Properties() const { return m_properties; }
  /// Writes several properties as one change. The server ignores `forward`.
  void SetProperties(RoomTable change, bool forward = false);

 private:
  friend class RoomClient;
  friend class RoomMember;
  RoomClient& m_client;
  RoomPropertyNames m_propertyNames;
  std::string m_name;
  int m_maxPlayers = 0, m_localActor = 0, m_masterActor = 0;
  bool m_isOpen = true;
  std::vector<std::unique_ptr<RoomMember>> m_members;
  RoomProperties m_properties{m_propertyNames};
};

}  // namespace Viza
