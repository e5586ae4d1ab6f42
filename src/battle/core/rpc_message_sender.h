#pragma once
#include <string_view>

#include "online/rooms/room_value.h"

namespace Viza {

/// Calls something by name at the other client of the battle. These messages only show something there; when
/// nobody else is in the room, nothing is sent.
struct RPCMessageSender {
  static constexpr std::string_view ChatMessage = "ChatMessage", ChatEmoticon = "ChatEmoticon",
                                    ReceivedTowerSkillFx = "ReceivedTowerSkillFx",
                                    PassiveActivated = "PassiveActivated";
  static void SendMessage(std::string_view name, RoomValues values);
};

}  // namespace Viza
