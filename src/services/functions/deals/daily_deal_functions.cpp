#include "records/functions/deals.h"
#include "records/player_keys.h"
#include "records/progress.h"
#include "records/quests/quest_helper.h"
#include "rules/quests/quest_bundle.h"
#include "rules/quests/quest_kinds.h"
#include "services/functions/deals/daily_deal.h"
#include "services/functions/deals/refresh.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

DailyDealReply Handle(FunctionCall& call, const CheckDailyDeal&) {
  const auto [deal, isNew] = RefreshDailyDealIfDue(call);
  return {deal, isNew};
}
REGISTER_SERVER_FUNCTION(CheckDailyDeal)

DailyDealReply ReplaceOffers(FunctionCall& call, PlayerData_DailyDeal deal) {
  ReplaceDailyOffers(call, deal);
  call.account.Write(PlayerDataKey::dailyDeal, deal);
  call.account.AddProgress(ProgressType::RefreshDailyDeal, 1);
  return {std::move(deal), true};
}

DailyDealReply Handle(FunctionCall& call, const RenewDailyDeal&) {
  PlayerData_DailyDeal deal = RefreshDailyDealIfDue(call).record;
  if (deal.refreshCount == 0)
    // The first renewal of a day is paid for with an advertisement.
    call.account.AddProgress(ProgressType::AdWatched, 1);
  Pay(call, PriceType::Coin, ConsumeRefreshAndGetPrice(deal.refreshCount));
  return ReplaceOffers(call, std::move(deal));
}
REGISTER_SERVER_FUNCTION(RenewDailyDeal)

/// Replaces the offers for free. Refuses if the current main quest doesn't require this, or if the player has
/// already replaced them since the quest began.
DailyDealReply Handle(FunctionCall& call, const RenewDailyDealByQuest&) {
  const auto saga = call.account.Read<PlayerQuestSaga>(PlayerDataKey::questSaga);
  const auto next = saga.GetNextMainQuest();
  if (next.empty() || next.front()->type != QuestType::RefreshDailyDeal)
    throw Refused("the current quest doesn't require this");
  const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  if (progress.GetProgressValue(ProgressType::RefreshDailyDeal) !=
      saga.GetMainQuestStartValue(next.front()->id))
    throw Refused("the offers were already replaced for this quest");
  return ReplaceOffers(call, RefreshDailyDealIfDue(call).record);
}
REGISTER_SERVER_FUNCTION(RenewDailyDealByQuest)

}  // namespace
}  // namespace Viza::Functions
