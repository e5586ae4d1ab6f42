#pragma once
#include "battle/core/battle.h"
#include "online/rooms/room_callbacks.h"

namespace Viza {

/// Owns a battle, and passes the fixed steps and the room's events to it.
class BattleRunner : public RoomCallbacks {
 public:
  std::unique_ptr<Battle> battle;

  void OnFixedStep() override {
    if (battle) battle->OnFixedStep();
  }
  void OnPlayerLeftOrInactive(RoomMember& member) override;
  void OnMasterSwitched(RoomMember& master) override;
  void OnRoomPropertiesUpdate(const RoomTable& changed) override;
  void OnPlayerPropertiesUpdate(RoomMember& member, const RoomTable& changed) override;
  void OnEvent(int code, const RoomTable& content, RoomMember* sender) override;
  void OnRemoteCall(const std::string& name, const RoomValues& values, RoomMember* sender) override;
};

}  // namespace Viza
