#include "player/clans/clan_channel.h"

#include <algorithm>

namespace Viza {

bool ClanChannel::TryEndInvitation(const ClanMessage& message) {
  const auto* share = dynamic_cast<const ShareGameMessage*>(&message);
  if (!share || share->status == ShareContentsStatus::Waiting) return false;
  m_endedInvitationIds.insert(share->targetId);
  return true;
}

/// Returns false if the message is already known. A message can arrive twice: on its own, and on a page that
/// was being loaded.
bool ClanChannel::TryRememberId(const ClanMessage& message) {
  std::string id = message.GetId();
  return id.empty() || m_receivedIds.insert(std::move(id)).second;
}

bool ClanChannel::Append(const ClanMessagePtr& message) {
  TryRememberId(*message);
  if (!TryEndInvitation(*message)) {
    if (message->IsDisplayed()) Messages.push_back(message);
    return message->IsDisplayed();
  }
  std::erase_if(Messages, [&](const auto& other) { return m_endedInvitationIds.contains(other->GetId()); });
  return false;
}

std::vector<ClanMessagePtr> ClanChannel::InsertPage(const std::vector<ClanMessagePtr>& page) {
  HasNewestPage = true;
  std::vector<ClanMessagePtr> newMessages;
  for (const ClanMessagePtr& message : page)
    if (TryRememberId(*message) && !TryEndInvitation(*message) && message->IsDisplayed())
      newMessages.push_back(message);
  std::erase_if(newMessages,
                [&](const auto& message) { return m_endedInvitationIds.contains(message->GetId()); });
  Messages.insert(Messages.begin(), newMessages.begin(), newMessages.end());
  return newMessages;
}

}  // namespace Viza
