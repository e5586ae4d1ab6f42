#pragma once
#include <functional>
#include <string>

#include "engine/event.h"
#include "online/rooms/room_callbacks.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The application's online session: from the sign-in to a room with an opponent, and back into it after a
/// lost connection. It needs no screen: a bot's is the same.
class OnlineManager : public RoomCallbacks {
 public:
  static inline const PerWorld<Ref<OnlineManager>> instance;

  // ---- The game that is being joined or played
  static inline PerWorld<GameMode> currentGameMode = GameMode::Battle;
  static inline PerWorld<std::string> currentDungeonId = std::string("1");
  static inline PerWorld<int> currentDungeonLevel = 0;

  /// Gives up the place in the room: the game is over for this player. At once when there is no room.
  void Leave(const Referable* owner, std::function<void()> afterLeave, bool eventLogging);

  // ---- For the battle in the room

  /// The other member, while it is connected.
  static RoomMember* GetOpponentPlayer();
  /// Before the application sleeps: the other member goes on as master.
  static void DisconnectIfNeeded();
  /// Asks for the bot that has lost its place in this room.
  void RequestBotRejoin();

  /// Hears what changes in the room's properties, or in a member's, until the room is left. An owner has one
  /// handler for the room, a member has one at all: the first.
  using PropertyHandler = std::function<void(const RoomTable& changed)>;
  void AddRoomPropAction(const Referable* owner, PropertyHandler handler);
  void AddPropAction(const RoomMember& player, const Referable* owner, PropertyHandler handler);

  /// The battle has its winner: a lost connection changes nothing any more.
  bool isResultStage = false;

  void OnCreated() override;
  void OnLeftRoom() override;
  void OnRoomPropertiesUpdate(const RoomTable& changed) override;
  void OnPlayerPropertiesUpdate(RoomMember& player, const RoomTable& changed) override;

 private:
  void ClearPropActions();

  struct PropAction {
    int actor;  // 0: the room's own
    Ref<const Referable> owner;
    PropertyHandler handler;
  };
  void CallPropActions(int actor, const RoomTable& changed);

  std::vector<PropAction> propActions;
  Callback<> handlerAfterLeaveRoom;
  int quickMatchStartTimestamp = 0;
};

}  // namespace Viza
