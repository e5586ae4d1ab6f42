#pragma once
#include <set>
#include <string>
#include <unordered_set>
#include <vector>

#include "records/clans/clan_chat_records.h"
#include "records/clans/clan_messages.h"

namespace Viza {

/// A clan's channel as far as its pages have come: what there is to read. Invitations that are over don't
/// stay.
class ClanChannel {
 public:
  std::string Name;
  std::vector<SharedClanMessage> Messages;  // the oldest first
  GetClanChatResponse::PageKey ExclusiveStartKey;
  bool HasPage = false;  // the newest has come

  /// Nothing older was said.
  bool IsWhole() const { return HasPage && ExclusiveStartKey.clanId.empty(); }

  explicit ClanChannel(std::string name) : Name(std::move(name)) {}

  bool Knows(const std::string& messageId) const { return m_known.contains(messageId); }
  bool HasEnded(const std::string& invitationId) const { return m_ended.contains(invitationId); }
  /// False when nobody has to read the message, such as one that ends an invitation, which then goes.
  bool Append(const SharedClanMessage& message);
  /// An older page goes in front. Returns what of it is new and to be read.
  std::vector<SharedClanMessage> InsertPage(const std::vector<SharedClanMessage>& page);

 private:
  bool NoteEndOfInvitation(const ClanMessage& message);  // false when it ends none
  bool Remember(const ClanMessage& message);             // false when it is known already

  std::unordered_set<std::string> m_known;  // ids of all that has been read; to work one out takes time
  std::set<std::string> m_ended;  // ids of invitations; pages come backwards, so an end is read first
};

}  // namespace Viza
