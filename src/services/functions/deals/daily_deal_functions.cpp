#include "records/player_keys.h"
#include "records/progress.h"
#include "records/quests/quest_helper.h"
#include "rules/quests/quest_bundle.h"
#include "services/functions/deals/daily_deal.h"
#include "services/functions/deals/refresh.h"

namespace Viza {
namespace {

JsonObject CheckOffers(FunctionCall& call, const NoParameters&) {
  return CheckDailyDeal(call).Reply("dailyDeal");
}
SERVER_FUNCTION(checkDailyDeal, CheckOffers)

JsonObject ReplaceOffers(FunctionCall& call, PlayerData_DailyDeal deal) {
  MakeDailyOffers(call, deal);
  call.account.Write(PlayerDataKey::dailyDeal, deal);
  call.account.CountProgress(ProgressType::RefreshDailyDeal, 1);
  return Checked{std::move(deal), true}.Reply("dailyDeal");
}

JsonObject RenewOffers(FunctionCall& call, const NoParameters&) {
  PlayerData_DailyDeal deal = CheckDailyDeal(call).record;
  if (deal.refreshCount == 0)
    call.account.CountProgress(ProgressType::AdWatched, 1);  // the first one's price
  PayForRefresh(call, deal.refreshCount);
  return ReplaceOffers(call, std::move(deal));
}
SERVER_FUNCTION(renewDailyDeal, RenewOffers)

/// Free while the current main quest asks for exactly this.
JsonObject RenewOffersByQuest(FunctionCall& call, const NoParameters&) {
  const auto saga = call.account.Read<PlayerQuestSaga>(PlayerDataKey::questSaga);
  const auto next = saga.GetNextMainQuest();
  if (next.empty() || next.front()->type != QuestType::RefreshDailyDeal)
    throw Refused("no quest asks for it");
  const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  if (progress.GetProgressValue(ProgressType::RefreshDailyDeal) !=
      saga.GetMainQuestStartValue(next.front()->id))
    throw Refused("the quest has begun already");
  return ReplaceOffers(call, CheckDailyDeal(call).record);
}
SERVER_FUNCTION(renewDailyDealByQuest, RenewOffersByQuest)

}  // namespace
}  // namespace Viza
