#pragma once
#include <string>

#include "engine/component_type.h"
#include "online/rooms/room_callbacks.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// Sends phrases and emoticons to the other player, and raises an event for each one received. Sends nothing
/// if the player is alone in the room.
class ChatPhotonView : public RoomCallbacks {
 public:
  static void SendChat(const std::string& text);
  static void SendEmoticon(Emoticon::Types type);

  Event<const std::string&> ChatMessage;
  Event<Emoticon::Types> ChatEmoticon;

  void OnRemoteCall(const std::string& name, const RoomValues& values, RoomMember* sender) override;
  COMPONENT(ChatPhotonView, RoomCallbacks)
};

/// Shortens another player's message to 80 characters. Never cuts within a UTF-8 character.
std::string ShortenMessage(const std::string& text);

}  // namespace Viza
