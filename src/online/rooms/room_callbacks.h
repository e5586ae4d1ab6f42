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

/// Receives the events of the room service while the component is enabled. Override the functions you need.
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

  virtual void OnPlayerEnteredRoom(RoomMember&) {}     // also called when a member comes back
  virtual void OnPlayerLeftOrInactive(RoomMember&) {}  // also called when a member becomes inactive
  virtual void OnMasterSwitched(RoomMember&) {}
  virtual void OnRoomPropertiesUpdate(const RoomTable& /*changed*/) {}
  virtual void OnPlayerPropertiesUpdate(RoomMember&, const RoomTable& /*changed*/) {}
  /// `sender` is null if the member has left.
  virtual void OnEvent(int /*code*/, const RoomTable& /*content*/, RoomMember* /*sender*/) {}
  /// A member has sent the call `name` to this client only. Ignore unknown names.
  virtual void OnRemoteCall(const std::string& /*name*/, const RoomValues& /*values*/,
                            RoomMember* /*sender*/) {}
};

BOOST_DESCRIBE_STRUCT(RoomCallbacks, (Component), ())

}  // namespace Viza
