#include "records/functions/deals.h"
#include "services/functions/deals/daily_deal.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

constexpr std::string_view kKey = ".support_deal";

SupportDealNews Answer(FunctionCall& call, const CheckSupportDeal&) {
  return {call.account.Read<PlayerData_SupportDeal>(kKey)};
}
ANSWERS(CheckSupportDeal)

GrantedRewards Answer(FunctionCall& call, const EarnSupportDeal&) {
  const auto deal = call.account.Read<PlayerData_SupportDeal>(kKey);
  if (!deal.activated) throw Refused("no support is offered");
  call.account.Write(kKey, PlayerData_SupportDeal());
  call.account.CountProgress(ProgressType::AdWatched, 1);
  std::vector<AddedResult> results;
  for (const CommonReward& reward : deal.rewards) results.push_back(GrantOffer(call, reward));
  return ReplyWith(results);
}
ANSWERS(EarnSupportDeal)

}  // namespace
}  // namespace Viza::Functions
