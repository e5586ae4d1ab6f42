#include "records/deals.h"
#include "services/functions/checked.h"
#include "services/functions/deals/daily_deal.h"
#include "services/functions/grants.h"

namespace Viza {
namespace {

constexpr std::string_view kKey = ".support_deal";

JsonObject CheckSupportDeal(FunctionCall& call, const NoParameters&) {
  return Checked{call.account.Read<PlayerData_SupportDeal>(kKey)}.Reply("supportDeal", "updated");
}
SERVER_FUNCTION(checkSupportDeal, CheckSupportDeal)

JsonObject EarnSupportDeal(FunctionCall& call, const NoParameters&) {
  const auto deal = call.account.Read<PlayerData_SupportDeal>(kKey);
  if (!deal.activated) throw Refused("no support is offered");
  call.account.Write(kKey, PlayerData_SupportDeal());
  call.account.CountProgress(ProgressType::AdWatched, 1);
  std::vector<AddedResult> results;
  for (const CommonReward& reward : deal.rewards) results.push_back(GrantOffer(call, reward));
  return RewardsMembers(results);
}
SERVER_FUNCTION(earnSupportDeal, EarnSupportDeal)

}  // namespace
}  // namespace Viza
