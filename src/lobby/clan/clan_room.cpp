#include "lobby/clan/clan_room.h"

#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "engine/clock.h"
#include "online/rooms/room_client.h"
#include "player/clans/clan_invitation.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "rules/constants/online.h"

namespace Viza {

// Seconds until opening the room fails if there is no connection. If this object has already opened the room
// once, there is more time, because a member may be joining it.
static constexpr double kConnectTimeoutSeconds = 15, kReconnectTimeoutSeconds = 30;

static double CappedRealTime() { return World::Current().GetClock().CappedRealTime(); }

ClanRoom::ClanRoom(GameMode gameMode, std::string dungeonId, std::string roomId)
    : m_gameMode(gameMode),
      m_dungeonId(std::move(dungeonId)),
      m_roomId(std::move(roomId)),
      m_connectDeadline(CappedRealTime() + kConnectTimeoutSeconds) {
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

bool ClanRoom::Open() {
  if (m_state != States::Opening) m_connectDeadline = CappedRealTime() + kReconnectTimeoutSeconds;
  m_state = States::Opening;
  const Match match{.gameMode = m_gameMode,
                    .dungeonId = m_dungeonId,
                    .owner = this,
                    .afterFail = [this] { m_state = States::Failed; },
                    .isSharedWithClan = true};
  const auto onCreated = [this](const std::string& id) {
    m_roomId = id;
    m_state = States::Waiting;
  };
  const FriendRoom room{.create = true,
                        .id = m_roomId,
                        .failRetryCount = Constants::maxClanRoomJoinRetryCount,
                        .afterCreateRoomSuccess = onCreated,
                        .afterSuccess = {}};
  return OnlineManager::instance->FriendMatch(match, room);
}

/// Returns Failed if opening the room takes too long and there is no connection. The player then gets a
/// message instead of endless attempts.
ClanRoom::States ClanRoom::State() const {
  const bool hasTimedOut = m_state == States::Opening && CappedRealTime() > m_connectDeadline &&
                           OnlineManager::instance->HasSearchLostConnection();
  return hasTimedOut ? States::Failed : m_state;
}

bool ClanRoom::IsLost() const {
  const RoomClient& client = RoomClient::Instance();
  return !client.IsLoadingScene() && (OnlineManager::instance->HasSearchLostConnection() ||
                                      (m_state == States::Waiting && !client.IsInRoom()));
}

void ClanRoom::Invite() {
  m_invitation.reset();
  m_invitation = std::make_unique<ClanInvitation>(m_gameMode, m_roomId, m_dungeonId);
}

}  // namespace Viza
