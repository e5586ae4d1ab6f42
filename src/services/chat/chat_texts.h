#pragma once
#include <optional>

#include "services/chat/chat_service.h"

namespace Viza {

/// The author of a chat message, and the clan to which it is sent.
struct ChatSpeaker {
  std::string user;
  ChatHost::Person person;
  std::string clan;
  std::vector<ClanMember> members;  // the clan's current members
  std::function<bool(const std::string& user)> isInRoom;

  const ClanMember* FindMember(const std::string& account) const;
  /// Null if the author isn't in the clan.
  const ClanMember* FindSelf() const { return FindMember(person.account); }
};

/// `json` is a chat message. Returns its command, or None for an ordinary message. Returns nullopt if the
/// message is invalid or the author may not send it, for example because its command doesn't match the state
/// of the clan. Replaces an outdated nickname in `json`.
std::optional<CommandMessageTypes> ValidateAndCorrectChatText(const ChatSpeaker& speaker, std::string& json);

/// Returns a chat message that announces the departure, with the speaker as its sender. `millisecond` becomes
/// part of the message's time.
std::string WriteDepartureMessage(const ChatSpeaker& speaker, const ClanDeparture& departure,
                                  int millisecond);

}  // namespace Viza
