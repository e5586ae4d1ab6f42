#pragma once
#include "battle/ui/skills/ui_passive_skill_button.h"
#include "online/rooms/room_callbacks.h"

namespace Viza {

/// Receives the master's call that a passive skill has acted, for the player's skill button on the same
/// object.
class PassiveActivatedCall : public RoomCallbacks {
 public:
  void OnCall(const std::string& name, const RoomValues& values, RoomMember* sender) override;
  COMPONENT(PassiveActivatedCall, RoomCallbacks)
};

}  // namespace Viza
