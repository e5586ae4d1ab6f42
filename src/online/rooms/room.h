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
  /// Lost its connection, but keeps its place, properties and events.
  bool IsInactive() const { return m_isInactive; }
  /// The member after this one by actor number, round in a circle; null when it is alone.
  RoomMember* Next() const;

  const RoomProperties& Properties() const { return m_properties; }
  /// Writes several properties as one change. Null removes one.
  void SetProperties(RoomTable change);
  /// Calls something by name at this member alone: its RoomCallbacks::OnCall.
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

  /// The same for all members, by whatever name each has asked for it.
  const std::string& Name() const;
  /// A number made of the name, the same for all members.
  std::int32_t Hash() const;
  int MaxPlayers() const { return m_maxPlayers; }
  bool IsOpen() const { return m_isOpen; }
  /// A closed room takes no newcomers; its members can still come back.
  void SetOpen(bool isOpen);

  /// All members by actor number, lost ones included.
  const std::vector<std::unique_ptr<RoomMember>>& Members() const { return m_members; }
  RoomMember* FindMember(int actorNumber) const;
  RoomMember* LocalMember() const { return FindMember(m_localActor); }
  RoomMember* Master() const { return FindMember(m_masterActor); }
  /// The service has seen all members stand in their battle. Offline there is nobody to wait for.
  bool HasBegun() const;
  /// Hands the role to another active member. This client stops acting as master at once.
  void SetMaster(const RoomMember& member);

  const RoomProperties& Properties() const { return m_properties; }
  /// Writes several properties as one change. With `forward` the backend hears of it too.
  void SetProperties(RoomTable change, bool forward = false);

 private:
  friend class RoomClient;
  friend class RoomMember;
  RoomClient& m_client;
  RoomNames m_names;
  std::string m_name;
  int m_maxPlayers = 0, m_localActor = 0, m_masterActor = 0;
  bool m_isOpen = true;
  std::vector<std::unique_ptr<RoomMember>> m_members;
  RoomProperties m_properties{m_names};
};

}  // namespace Viza
