#pragma once
#include "engine/ref.h"

namespace Viza {

class Battle;
class RoomMember;

/// Keeps the battle with the client that has the better connection. Each client tells its round-trip time; a
/// master whose own stays much longer than the other's gives the role away, and the battle rests for a few
/// seconds.
class Heartbeat {
 public:
  explicit Heartbeat(Battle& theBattle) : battle(theBattle) {}
  void OnFixedStep();  // also during a pause

  /// Until the battle goes on after the master has changed; 0 when it doesn't wait for that.
  int SecondsUntilResume() const;

  struct Ping {
    int rtt, stt;  // milliseconds there and back; when it was measured, on the room's clock
  };
  static Ping GetPlayerPing(const RoomMember& member);  // zeros when it has told none
  /// What was said here within so many milliseconds has perhaps never reached the member: the last that it
  /// told was before that.
  static int UnheardFor(const RoomMember& member);

 private:
  void CheckCommon();
  void CheckNetworkAsMaster();

  Battle& battle;
  int masterHighRTTCount = 0;
  int lastCheckRTTTimestamp = 0;
};

}  // namespace Viza
