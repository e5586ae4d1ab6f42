#include "player/lobby/lobby_data.h"

#include <algorithm>

#include "engine/outcome.h"
#include "player/backend/account_reader.h"
#include "player/backend/gacha_component.h"
#include "player/backend/lobby_component.h"
#include "player/backend/renewal_timer.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"

namespace Viza {

static int NextTicketTime() {
  const InventoryTicket& tickets = PlayerData::instance().ticket;
  return std::min(tickets.CoopTicketNextRefreshTimestamp, tickets.dhts);
}
static Routine RenewTickets() {
  const Outcome renewal;
  LobbyComponent::RenewTickets(renewal.SuccessCallback(), renewal.FailureCallback());
  co_await renewal;
}

Routine RefreshLobbyData(bool dontLoadTitleData) {
  if (!dontLoadTitleData) {
    const Outcome refresh;
    AuthManager::instance().RefreshPlayerDataWithTitleData(refresh.SuccessCallback());
    co_await refresh;
  }

  const Outcome inbox;
  LobbyComponent::UpdateInbox(inbox.SuccessCallback(), inbox.FailureCallback());
  co_await inbox;

  if (TimeHelper::NowTimestamp() >= NextTicketTime()) co_await RenewTickets();
  co_await GachaComponent::CheckGacha();
}

Routine PollLobbyData(bool dontLoadTitleData) {
  co_await RefreshLobbyData(dontLoadTitleData);
  // In seconds. While the account doesn't contain the last game, this is the longest pause between two reads.
  constexpr float kMaxMissingGamePauseSeconds = 30;
  for (RenewalTimer ticketTimer, missingGameTimer(kMaxMissingGamePauseSeconds);;) {
    co_await Seconds{1};
    PlayerData::instance().UpdateInboxWithOnlyExpired();
    if (ticketTimer.TryTick(NextTicketTime())) co_await RenewTickets();
    if (PlayerCache::instance().IsLastGameMissingInAccount() && missingGameTimer.TryTick(0))
      AccountReader::instance()->Reload();
  }
}

}  // namespace Viza
