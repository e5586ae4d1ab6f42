#include "player/clans/clan_channel.h"

#include <algorithm>

namespace Viza {

bool ClanChannel::NoteEndOfInvitation(const ClanMessage& message) {
  const auto* share = dynamic_cast<const ShareGameMessage*>(&message);
  if (!share || share->status == ShareContentsStatus::Waiting) return false;
  m_ended.insert(share->targetId);
  return true;
}

/// Returns false if the message is already known. A message can arrive twice: on its own, and on a page that
/// was being loaded.
bool ClanChannel::Remember(const ClanMessage& message) {
  std::string id = message.GetId();
  return id.empty() || m_known.insert(std::move(id)).second;
}

bool ClanChannel::Append(const SharedClanMessage& message) {
  Remember(*message);
  if (!NoteEndOfInvitation(*message)) {
    if (message->IsReadable()) Messages.push_back(message);
    return message->IsReadable();
  }
  std::erase_if(Messages, [&](const auto& other) { return m_ended.contains(other->GetId()); });
  return false;
}

std::vector<SharedClanMessage> ClanChannel::InsertPage(const std::vector<SharedClanMessage>& page) {
  HasPage = true;
  std::vector<SharedClanMessage> news;
  for (const SharedClanMessage& message : page)
    if (Remember(*message) && !NoteEndOfInvitation(*message) && message->IsReadable())
      news.push_back(message);
  std::erase_if(news, [&](const auto& message) { return m_ended.contains(message->GetId()); });
  Messages.insert(Messages.begin(), news.begin(), news.end());
  return news;
}

}  // namespace Viza
