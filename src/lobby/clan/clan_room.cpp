#include "lobby/clan/clan_room.h"

#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "online/rooms/room_client.h"
#include "player/clans/clan_invitation.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "rules/constants/online.h"

namespace Viza {

ClanRoom::ClanRoom() {
  s_current = this;
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) {
    lobby->GoToClan();
    lobby->SetLockSwipe(true);
  }
}

ClanRoom::~ClanRoom() {
  if (Current() == this) s_current = nullptr;
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->SetLockSwipe(false);
  if (OnlineManager* session = OnlineManager::instance) session->CancelMatch();
}

bool ClanRoom::Open(GameMode gameMode, const std::string& dungeonId, const std::string& lostRoomId) {
  const Match match{.gameMode = gameMode,
                    .dungeonId = dungeonId,
                    .owner = this,
                    .afterFail = [this] { m_state = States::Failed; },
                    .isSharedWithClan = true};
  const auto onCreated = [=, this](const std::string& id) {  // also called if a lost room was opened again
    m_state = States::Waiting;
    m_invitation.reset();  // withdraws the earlier invitation
    m_invitation = std::make_unique<ClanInvitation>(gameMode, id, dungeonId);
  };
  const FriendRoom room{.create = true,
                        .id = lostRoomId,
                        .failRetryCount = Constants::maxClanRoomJoinRetryCount,
                        .afterCreateRoomSuccess = onCreated,
                        .afterSuccess = {}};
  return OnlineManager::instance->FriendMatch(match, room);
}

ClanRoom::States ClanRoom::State() const {
  if (OnlineManager::instance->HasSearchLostConnection()) return States::Failed;
  return m_state == States::Waiting && !RoomClient::Instance().IsInRoom() ? States::Opening : m_state;
}

}  // namespace Viza
