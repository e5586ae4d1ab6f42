#pragma once
#include "battle/ui/skills/ui_passive_skill_button.h"
#include "online/rooms/room_callbacks.h"

namespace Viza {

/// Animates the skill button of this component's object when the master reports that the player's passive
/// skill has acted.
class PassiveActivatedReceiver : public RoomCallbacks {
 public:
  void OnRemoteCall(const std::string& name, const RoomValues& values, RoomMember* sender) override;
  COMPONENT(PassiveActivatedReceiver, RoomCallbacks)
};

}  // namespace Viza
