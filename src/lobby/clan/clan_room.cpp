#include "lobby/clan/clan_room.h"

#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "online/rooms/room_client.h"
#include "player/clans/chat_manager.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "rules/constants/online.h"

namespace Viza {

ClanRoom::ClanRoom(GameMode gameMode, std::string dungeonId)
    : m_gameMode(gameMode), m_dungeonId(std::move(dungeonId)) {
  s_current = this;
  OnlineManager::instance->BattleComes.Add(this, [this](GameMode) { m_state = States::Begun; });
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) {
    lobby->GoToClan();
    lobby->SetLockSwipe(true);
  }
}

ClanRoom::~ClanRoom() {
  if (Current() == this) s_current = nullptr;
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->SetLockSwipe(false);
  if (OnlineManager* session = OnlineManager::instance; session && m_state != States::Begun)
    session->CancelMatch();
  WithdrawInvitation();
}

bool ClanRoom::Open() {
  m_state = States::Opening;
  const Match match{.gameMode = m_gameMode, .dungeonId = m_dungeonId, .owner = this, .afterFail = [this] {
                      m_state = States::Failed;
                    }};
  const auto created = [this](const std::string& id) {
    m_roomId = id;
    m_state = States::Waiting;
  };
  const FriendRoom room{.create = true,
                        .id = m_roomId,
                        .failRetryCount = Constants::maxClanRoomJoinRetryCount,
                        .afterCreateRoomSuccess = created,
                        .afterSuccess = {}};
  return OnlineManager::instance->FriendMatch(match, room);
}

/// Who finds no way to the rooms is told why, and doesn't begin again and again.
ClanRoom::States ClanRoom::State() const {
  const bool isBlocked = m_state == States::Opening && OnlineManager::instance->HasLostConnection();
  return isBlocked ? States::Failed : m_state;
}

bool ClanRoom::IsLost() const {
  return m_state == States::Waiting &&
         (OnlineManager::instance->HasLostConnection() || !RoomClient::Instance().IsInRoom());
}

// ---- The invitation

void ClanRoom::Invite() {
  WithdrawInvitation();
  ChatManager& chat = *ChatManager::instance();
  m_invitation = m_gameMode == GameMode::Dungeon ? chat.SendShareWeeklyDungeon(m_roomId, m_dungeonId)
                                                 : chat.SendShareGame(m_gameMode, m_roomId);
}

void ClanRoom::WithdrawInvitation() {
  const auto invitation = std::exchange(m_invitation, nullptr);
  if (!invitation || !ChatManager::IsValueCreated()) return;
  const auto send =
      m_state == States::Begun ? &ChatManager::SendShareGameClose : &ChatManager::SendShareGameCancel;
  (ChatManager::instance()->*send)(m_gameMode, m_roomId, invitation->GetId());
}

}  // namespace Viza
