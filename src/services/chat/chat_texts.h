#pragma once
#include <optional>

#include "services/chat/chat_service.h"

namespace Viza {

/// Who says something, and where he stands.
struct ChatSpeaker {
  std::string user;
  ChatHost::Person person;
  std::string clan;
  std::vector<ClanMember> members;  // of the clan, now
  std::function<bool(const std::string& user)> isInRoom;

  const ClanMember* Find(const std::string& account) const;
  /// Null for whoever is out of the clan.
  const ClanMember* Self() const { return Find(person.account); }
};

/// What a text is, if the speaker may say it: it must name him as its sender, and a command must be true. The
/// text then bears the name that he has now.
std::optional<CommandMessageTypes> JudgeChatText(const ChatSpeaker& speaker, std::string& text);

/// What the speaker's game would say of it, at some millisecond of its second.
std::string WriteNews(const ChatSpeaker& speaker, const ClanDeparture& departure, int millisecond);

}  // namespace Viza
