#include "player/clans/chat_manager.h"

namespace Viza {

void ChatManager::OnConnected() {}
void ChatManager::OnDisconnected(bool) {}
void ChatManager::OnSubscribed(const std::string&) {}
void ChatManager::LeaveChannel(const std::string&) { m_queue.clear(); }

}  // namespace Viza
