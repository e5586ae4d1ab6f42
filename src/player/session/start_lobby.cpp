#include <algorithm>

#include "engine/outcome.h"
#include "player/backend/gacha_component.h"
#include "player/backend/lobby_component.h"
#include "player/backend/renewal_pace.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"

namespace Viza {

static int NextTicketTime() {
  const InventoryTicket& tickets = PlayerData::instance().ticket;
  return std::min(tickets.CoopTicketNextRefreshTimestamp, tickets.dhts);
}
static Routine RenewTickets() {
  const Outcome renewal;
  LobbyComponent::RenewTickets(renewal.Success(), renewal.Failure());
  co_await renewal;
}

Routine PlayerDataManager::BringUpToDate(bool dontLoadTitleData) {
  if (!dontLoadTitleData) {
    const Outcome refresh;
    AuthManager::instance().RefreshPlayerDataWithTitleData(refresh.Success());
    co_await refresh;
  }

  const Outcome inbox;
  LobbyComponent::UpdateInbox(inbox.Success(), inbox.Failure());
  co_await inbox;

  if (TimeHelper::NowTimestamp() >= NextTicketTime()) co_await RenewTickets();
  co_await GachaComponent::CheckGacha();
}

/// Then come the changes between two midnights: letters end, and there are new tickets every few hours.
static Routine KeepUpToDate(bool dontLoadTitleData) {
  co_await PlayerDataManager::BringUpToDate(dontLoadTitleData);
  for (RenewalPace pace;;) {
    co_await Seconds{1};
    PlayerData::instance().UpdateInboxWithOnlyExpired();
    if (pace.IsTimeToAsk(NextTicketTime())) co_await RenewTickets();
  }
}

void PlayerDataManager::StartLobby(Component& scene, Vec2 battleFrom, Vec2 coopFrom, bool dontLoadTitleData) {
  m_battleFrom = battleFrom;
  m_coopFrom = coopFrom;
  Refresh(true);
  scene.Start(KeepUpToDate(dontLoadTitleData));
}

}  // namespace Viza
