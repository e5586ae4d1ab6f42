#pragma once
#include <set>
#include <string>
#include <unordered_set>
#include <vector>

#include "records/clans/clan_chat_records.h"
#include "records/clans/clan_messages.h"

namespace Viza {

/// The messages of a clan's channel, as far as they have been loaded. Invitations that have ended are
/// removed.
class ClanChannel {
 public:
  std::string Name;
  std::vector<ClanMessagePtr> Messages;  // oldest first
  GetClanChatResponse::PageKey ExclusiveStartKey;
  bool HasNewestPage = false;  // the newest page has been loaded

  /// Whether there are no older messages to load.
  bool IsFullyLoaded() const { return HasNewestPage && ExclusiveStartKey.clanId.empty(); }

  explicit ClanChannel(std::string name) : Name(std::move(name)) {}

  bool HasReceived(const std::string& messageId) const { return m_receivedIds.contains(messageId); }
  bool HasInvitationEnded(const std::string& invitationId) const {
    return m_endedInvitationIds.contains(invitationId);
  }
  /// Adds the message if it is meant to be read, and returns whether it was added. A message that ends an
  /// invitation only removes the invitation.
  bool Append(const ClanMessagePtr& message);
  /// Inserts an older page before the other messages. Returns the inserted messages.
  std::vector<ClanMessagePtr> InsertPage(const std::vector<ClanMessagePtr>& page);

 private:
  bool TryEndInvitation(const ClanMessage& message);  // false if the message doesn't end an invitation
  bool TryRememberId(const ClanMessage& message);     // false if the message is already known

  // ids of the received messages, kept because computing an id is slow
  std::unordered_set<std::string> m_receivedIds;
  // The ids of invitations that have ended. Pages are loaded backwards, so the end can arrive before the
  // invitation.
  std::set<std::string> m_endedInvitationIds;
};

}  // namespace Viza
