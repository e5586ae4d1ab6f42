#pragma once
#include "engine/ref.h"

namespace Viza {

class Battle;
class RoomMember;

/// Makes the client with the better connection the master. Each client reports its round-trip time. If the
/// master's time stays much longer than the other client's, the master hands over the role. The battle then
/// pauses for a few seconds.
class Heartbeat {
 public:
  explicit Heartbeat(Battle& theBattle) : battle(theBattle) {}
  void OnFixedStep();  // also called during a pause

  /// Seconds until the battle resumes after a change of the master; 0 if it isn't paused for that reason.
  int SecondsUntilResume() const;

  struct Ping {
    int roundTripMilliseconds, reportedAt;  // `reportedAt` is a time on the room's clock
  };
  static Ping GetPlayerPing(const RoomMember& member);  // returns zeros if the member hasn't reported a ping
  /// Returns a time in milliseconds. Messages that this client has sent within that time may not have reached
  /// the member yet. Calculated from the member's last ping.
  static int MaxDeliveryMilliseconds(const RoomMember& member);

 private:
  void CheckCommon();           // reports this client's ping, and ends the pause after a change of the master
  void CheckNetworkAsMaster();  // makes the other client the master if its connection is better

  Battle& battle;
  int masterHighRTTCount = 0;
  int lastCheckRTTTimestamp = 0;
};

}  // namespace Viza
