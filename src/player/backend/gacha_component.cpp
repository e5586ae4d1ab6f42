#include "player/backend/gacha_component.h"

#include "engine/json.h"
#include "player/backend/cloud_script_error.h"
#include "player/backend/gacha_tracking.h"
#include "player/backend/play_fab_communicator.h"
#include "player/backend/tickets.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"

namespace Viza {

static void TakeGacha(const JsonObject& reply) {
  PlayerData_Gacha& gacha = PlayerData::instance().gacha;
  gacha.Update(reply.Get("gacha", gacha));
}

Routine GachaComponent::CheckGacha(std::function<void()> onSuccess, OnFailed onFailed) {
  co_await PlayFabCommunicator::RunCloudScriptAsync(
      "checkGacha", {}, false,
      [=](const JsonObject& reply) {
        TakeGacha(reply);
        if (const auto tickets = reply.Get<std::optional<InventoryTicket>>("ticket")) TakeTickets(*tickets);
        Run(onSuccess);
      },
      onFailed);
}

static void TakeOpened(const JsonObject& reply, const AddedResult& added) {
  PlayerData& player = PlayerData::instance();
  PlayerCache& changes = PlayerCache::instance();
  player.ApplyAddedResult(added);
  player.InvokeAsAddedResult({added});
  player.TowersChanged.Raise();
  TakeGacha(reply);
  player.GachaChanged.Raise();
  // What the chests cost flies away; afterwards the counters show what the server has.
  if (const auto tickets = reply.Get<std::optional<InventoryTicket>>("ticket")) {
    changes.UpdateCoopTickets(tickets->CoopReward - player.CoopTickets());
    changes.UpdatePlatinumTickets(tickets->Platinum - player.PlatinumTickets());
  }
}

Routine GachaComponent::OpenGacha(GachaChestType gachaChestType, int amount, int diamond, bool isAdWatched,
                                  std::function<void()> onFinal,
                                  std::function<void(const AddedResult&)> onSuccess, OnFailed onFailed) {
  JsonObject parameters;
  parameters.Add("gachaChestType", std::string(NameOf(gachaChestType)));
  parameters.Add("amount", std::int64_t{amount});
  parameters.Add("diamond", std::int64_t{diamond});
  parameters.Add("isAdWatched", isAdWatched);
  co_await PlayFabCommunicator::RunCloudScriptAsync(
      "openGacha", std::move(parameters), false,
      [=](const JsonObject& reply) {
        if (diamond > 0) PlayerCache::instance().UpdateDiamonds(-diamond);
        const auto added = reply.Get<AddedResult>("addedResult");
        TakeOpened(reply, added);
        TrackGacha({gachaChestType, amount, diamond, isAdWatched}, added);
        Run(onSuccess, added);
        Run(onFinal);
        PlayerData::instance().QuestFactorChanged.Raise(QuestType::All);
      },
      [=](const CloudScriptError& error) {
        Run(onFailed, error);
        Run(onFinal);
      });
}

}  // namespace Viza
