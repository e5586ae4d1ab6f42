#include "backend/gacha_component.h"

#include <memory>

#include "backend/play_fab_communicator.h"
#include "engine/json.h"
#include "playerdata/player_data.h"

namespace Viza {

Routine GachaComponent::CheckGacha() {
  const auto isPending = std::make_shared<bool>(true);  // the reply may outlive this routine
  PlayFabCommunicator::ExecuteCloudScript(
      {"checkGacha"}, {},
      [isPending](const JsonObject& reply) {
        PlayerData& data = PlayerData::instance();
        data.gacha.Update(reply.Get("gacha", data.gacha));
        data.ticket.RenewTickets(reply.Get("ticket", data.ticket));
        *isPending = false;
      },
      [isPending] { *isPending = false; });
  co_await Until{[isPending] { return !*isPending; }};
}

}  // namespace Viza
