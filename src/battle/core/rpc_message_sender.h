#pragma once
#include <string_view>

#include "online/rooms/room_value.h"

namespace Viza {

/// Sends a named message to the other client of the battle, if there is one. These messages only affect what
/// that client shows.
struct RPCMessageSender {
  static constexpr std::string_view ChatMessage = "ChatMessage", ChatEmoticon = "ChatEmoticon",
                                    ReceivedTowerSkillFx = "ReceivedTowerSkillFx",
                                    PassiveActivated = "PassiveActivated";
  static void SendMessage(std::string_view name, RoomValues values);
};

}  // namespace Viza
