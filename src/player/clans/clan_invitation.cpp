#include "player/clans/clan_invitation.h"

#include "online/rooms/room_client.h"
#include "player/clans/chat_manager.h"

namespace Viza {

ClanInvitation::ClanInvitation(GameMode gameMode, const std::string& roomId, const std::string& dungeonId) {
  ChatManager& chat = *ChatManager::instance();
  m_message = gameMode == GameMode::Dungeon ? chat.SendShareWeeklyDungeon(roomId, dungeonId)
                                            : chat.SendShareGame(gameMode, roomId);
}

ClanInvitation::~ClanInvitation() {
  if (!ChatManager::IsValueCreated()) return;  // the program is ending
  const auto end = RoomClient::Instance().IsLoadingScene() ? &ChatManager::SendShareGameClose
                                                           : &ChatManager::SendShareGameCancel;
  (ChatManager::instance()->*end)(m_message->gameMode, m_message->roomId, m_message->GetId());
}

}  // namespace Viza
