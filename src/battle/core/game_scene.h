#pragma once
#include "battle/core/battle.h"
#include "online/rooms/room_callbacks.h"

namespace Viza {

/// Where a battle lives in a scene: it gets its steps and the room's news here. Pictures, popups and the way
/// back to the lobby belong to the mode's scene.
class GameScene : public RoomCallbacks {
 public:
  std::unique_ptr<Viza::Battle> Battle;

  void OnFixedStep() override {
    if (Battle) Battle->OnFixedStep();
  }
  void OnMasterSwitched(RoomMember& master) override;
  void OnPlayerPropertiesUpdate(RoomMember& member, const RoomTable& changed) override;
  void OnEvent(int code, const RoomTable& content, RoomMember* sender) override;
};

}  // namespace Viza
