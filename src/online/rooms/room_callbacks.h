#pragma once
#include <string>
#include <vector>

#include "engine/component.h"
#include "online/rooms/room_messages.h"

namespace Viza {

class RoomMember;

enum class DisconnectCause { ByClient, ConnectionLost, AuthenticationFailed, Replaced };
DESCRIBE_ENUM(DisconnectCause, ByClient, ConnectionLost, AuthenticationFailed, Replaced)

struct RoomRegion {
  std::string code;
  int ping = 0;  // milliseconds
};

/// Hears what happens in the realtime service while it is enabled. Override the calls you need.
class RoomCallbacks : public Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

  virtual void OnConnected() {}
  virtual void OnRegionListReceived() {}
  virtual void OnConnectedToMaster() {}
  virtual void OnDisconnected(DisconnectCause) {}

  virtual void OnCreatedRoom() {}
  virtual void OnCreateRoomFailed(RoomFailure, const std::string& /*message*/) {}
  virtual void OnJoinedRoom() {}
  virtual void OnJoinRoomFailed(RoomFailure, const std::string& /*message*/) {}
  virtual void OnLeftRoom() {}

  virtual void OnPlayerEnteredRoom(RoomMember&) {}  // also one that came back
  virtual void OnPlayerLeftRoom(RoomMember&) {}     // also one that turned inactive
  virtual void OnMasterSwitched(RoomMember&) {}
  virtual void OnRoomPropertiesUpdate(const RoomTable& /*changed*/) {}
  virtual void OnPlayerPropertiesUpdate(RoomMember&, const RoomTable& /*changed*/) {}
  /// The sender is null once it has left.
  virtual void OnEvent(int /*code*/, const RoomTable& /*content*/, RoomMember* /*sender*/) {}
  /// Another member called something by name, here alone. Names that nobody knows are harmless.
  virtual void OnCall(const std::string& /*name*/, const RoomValues& /*values*/, RoomMember* /*sender*/) {}
};

BOOST_DESCRIBE_STRUCT(RoomCallbacks, (Component), ())

}  // namespace Viza
