#pragma once
#include <string>

#include "engine/component_type.h"
#include "online/rooms/room_callbacks.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// Carries phrases and emoticons to the other player, and tells of those that come. Alone in the room,
/// nothing is sent.
class ChatPhotonView : public RoomCallbacks {
 public:
  static void SendChat(const std::string& text);
  static void SendEmoticon(Emoticon::Types type);

  Event<const std::string&> ChatMessage;
  Event<Emoticon::Types> ChatEmoticon;

  void OnCall(const std::string& name, const RoomValues& values, RoomMember* sender) override;
  COMPONENT(ChatPhotonView, RoomCallbacks)
};

/// What may be shown of another player's text: it is cut, and never within a letter.
std::string ShortenedMessage(const std::string& text);

}  // namespace Viza
