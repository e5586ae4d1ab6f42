#pragma once
#include "battle/ui/skills/ui_passive_skill_button.h"
#include "online/rooms/room_callbacks.h"

namespace Viza {

/// Beside the own passive skill's button: hears from the master that the skill has acted there.
class PassiveActivatedCall : public RoomCallbacks {
 public:
  void OnCall(const std::string& name, const RoomValues& values, RoomMember* sender) override;
  COMPONENT(PassiveActivatedCall, RoomCallbacks)
};

}  // namespace Viza
