#include "player/backend/gacha_component.h"

#include "player/backend/apply_rewards.h"
#include "player/backend/call_server_function.h"
#include "player/backend/cloud_script_error.h"
#include "player/backend/gacha_tracking.h"
#include "player/backend/tickets.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "records/functions/shop.h"
#include "rules/quests/quest_kinds.h"

namespace Viza {

static void ApplyGacha(const std::optional<PlayerData_Gacha>& gacha) {
  if (gacha) PlayerData::instance().gacha.Update(*gacha);
}

Routine GachaComponent::CheckGacha(std::function<void()> onSuccess, OnFailed onFailed) {
  return CallAndWait(
      Functions::CheckGacha(),
      [onSuccess = std::move(onSuccess)](const auto& reply) {
        ApplyGacha(reply.gacha);
        if (reply.ticket) SetTickets(*reply.ticket);
        Run(onSuccess);
      },
      std::move(onFailed));
}

static void ApplyOpenedGacha(const Functions::OpenGachaReply& reply) {
  PlayerData& player = PlayerData::instance();
  PlayerCache& changes = PlayerCache::instance();
  ApplyGacha(reply.gacha);
  ApplyRewards({reply.addedResult});
  player.GachaChanged.Raise();
  // Changes the tickets to the server's numbers, and animates their counters.
  if (!reply.ticket) return;
  changes.UpdateCoopTickets(reply.ticket->CoopReward - player.CoopTickets());
  changes.UpdatePlatinumTickets(reply.ticket->Platinum - player.PlatinumTickets());
}

Routine GachaComponent::OpenGacha(GachaChestType gachaChestType, int amount, const PriceAmount& price,
                                  bool isAdWatched, std::function<void()> onFinal,
                                  std::function<void(const AddedResult&)> onSuccess, OnFailed onFailed) {
  const int diamond = price.priceType == PriceType::Diamond ? price.amount : 0;
  const Functions::OpenGacha opening{gachaChestType, amount, diamond, isAdWatched, price};
  return CallTransactionAndWait(
      opening,
      [=, onSuccess = std::move(onSuccess)](const auto& reply) {
        if (diamond > 0) PlayerCache::instance().UpdateDiamonds(-diamond);
        ApplyOpenedGacha(reply);
        TrackGacha(opening, reply.addedResult);
        Run(onSuccess, reply.addedResult);
        Run(onFinal);
        PlayerData::instance().QuestFactorChanged.Raise(QuestType::All);
      },
      [onFinal, onFailed = std::move(onFailed)](const CloudScriptError& error) {
        Run(onFailed, error);
        Run(onFinal);
      });
}

}  // namespace Viza
