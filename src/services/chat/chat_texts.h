#pragma once
#include <optional>

#include "services/chat/chat_service.h"

namespace Viza {

/// The author of a text, and the clan to which it is sent.
struct ChatSpeaker {
  std::string user;
  ChatHost::Person person;
  std::string clan;
  std::vector<ClanMember> members;  // the clan's current members
  std::function<bool(const std::string& user)> isInRoom;

  const ClanMember* Find(const std::string& account) const;
  /// Null if the author isn't in the clan.
  const ClanMember* Self() const { return Find(person.account); }
};

/// Returns the command in a text, or None for an ordinary text. Returns nullopt if the author may not send
/// the text. For example, the text names another player as its sender, or its command doesn't match the state
/// of the clan. Replaces an outdated nickname in the text.
std::optional<CommandMessageTypes> JudgeChatText(const ChatSpeaker& speaker, std::string& text);

/// Returns a chat message that announces the departure, with the speaker as its sender. `millisecond` becomes
/// part of the message's time.
std::string WriteNews(const ChatSpeaker& speaker, const ClanDeparture& departure, int millisecond);

}  // namespace Viza
