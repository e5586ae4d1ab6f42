#include "player/backend/gacha_component.h"

#include "engine/json.h"
#include "engine/outcome.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"

namespace Viza {

Routine GachaComponent::CheckGacha() {
  const Outcome check;
  PlayFabCommunicator::ExecuteCloudScript(
      {"checkGacha"}, {},
      [succeed = check.Success()](const JsonObject& reply) {
        PlayerData& data = PlayerData::instance();
        data.gacha.Update(reply.Get("gacha", data.gacha));
        data.ticket.RenewTickets(reply.Get("ticket", data.ticket));
        succeed();
      },
      check.Failure());
  co_await check;
}

}  // namespace Viza
