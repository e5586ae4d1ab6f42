#include "engine/outcome.h"
#include "player/backend/gacha_component.h"
#include "player/backend/lobby_component.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "rules/time_helper.h"

namespace Viza {

Routine PlayerDataManager::BringUpToDate(bool dontLoadTitleData) {
  if (!dontLoadTitleData) {
    const Outcome refresh;
    AuthManager::instance().RefreshPlayerDataWithTitleData(refresh.Success());
    co_await refresh;
  }

  const Outcome inbox;
  LobbyComponent::UpdateInbox(inbox.Success(), inbox.Failure());
  co_await inbox;

  const InventoryTicket& ticket = PlayerData::instance().ticket;
  const int now = TimeHelper::NowTimestamp();
  if (now >= ticket.CoopTicketNextRefreshTimestamp || now >= ticket.dhts) {
    const Outcome renewal;
    LobbyComponent::RenewTickets(renewal.Success(), renewal.Failure());
    co_await renewal;
  }
  co_await GachaComponent::CheckGacha();
}

void PlayerDataManager::StartLobby(Component& scene, Vec2 battleFrom, Vec2 coopFrom, bool dontLoadTitleData) {
  m_battleFrom = battleFrom;
  m_coopFrom = coopFrom;
  Refresh(true);
  scene.Start(BringUpToDate(dontLoadTitleData));
}

}  // namespace Viza
