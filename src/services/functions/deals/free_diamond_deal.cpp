#include "records/functions/deals.h"
#include "records/functions/shop.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

constexpr int kClaimsPerDay = 5;
constexpr int kDiamondsPerClaim = 10;
constexpr int kClaimIntervalSeconds = 3'600;

/// Renews the deal if a new day has begun. `updatedAt` always increases, because it identifies a claim.
void ResetClaimsIfDue(const FunctionCall& call, PlayerData_FreeDiamondDeal& deal) {
  if (deal.nextTimestamp > call.now) return;
  deal = {.updatedAt = std::max(call.now, deal.updatedAt + 1),
          .activeAt = call.now,
          .remaining = kClaimsPerDay,
          .amount = kDiamondsPerClaim,
          .nextTimestamp = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime())};
}

FreeDiamondDealReply SaveAndReply(FunctionCall& call, const PlayerData_FreeDiamondDeal& deal) {
  call.account.Write(PlayerDataKey::freeDiamondDeal, deal);
  return {deal};
}

FreeDiamondDealReply Handle(FunctionCall& call, const CheckFreeDiamondDeal&) {
  auto deal = call.account.Read<PlayerData_FreeDiamondDeal>(PlayerDataKey::freeDiamondDeal);
  ResetClaimsIfDue(call, deal);
  return SaveAndReply(call, deal);
}
REGISTER_SERVER_FUNCTION(CheckFreeDiamondDeal)

FreeDiamondDealReply Handle(FunctionCall& call, const EarnFreeDiamondDeal& request) {
  auto deal = call.account.Read<PlayerData_FreeDiamondDeal>(PlayerDataKey::freeDiamondDeal);
  if (request.updatedAt != std::to_string(deal.updatedAt)) throw Refused(std::string(kOfferChanged));
  // Called after the check above, so that a video that ends after midnight counts too.
  ResetClaimsIfDue(call, deal);
  if (deal.remaining < 1 || call.now < deal.activeAt) throw Refused("no free diamonds are available yet");

  Grant(call, {.type = RewardType::Diamond, .amount = deal.amount});
  call.account.AddProgress(ProgressType::AdWatched, 1);
  ++deal.earned;
  --deal.remaining;
  deal.updatedAt = std::max(call.now, deal.updatedAt + 1);
  // The client hides the deal if `activeAt` equals `nextTimestamp`. This must not happen while claims remain
  // today.
  deal.activeAt = deal.remaining == 0 ? deal.nextTimestamp
                                      : std::min(call.now + kClaimIntervalSeconds, deal.nextTimestamp - 1);
  return SaveAndReply(call, deal);
}
REGISTER_SERVER_FUNCTION(EarnFreeDiamondDeal)

}  // namespace
}  // namespace Viza::Functions
