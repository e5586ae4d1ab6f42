#include <ranges>

#include "records/functions/deals.h"
#include "records/player_history.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "services/functions/deals/daily_deal.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

constexpr std::string_view kSupportDealKey = ".support_deal";

/// Whether the player has won too few of their last duels against strangers. Only duels since the last
/// support deal count.
bool IsSupportDealDue(const FunctionCall& call, int lastOfferAt) {
  const Misc_SupportPolicy& policy = TitleData::instance().garage().misc.supportPolicy;
  int played = 0, won = 0;
  const auto games = call.account.Read<std::vector<PlayerData_History>>(PlayerDataKey::history);
  for (const PlayerData_History& game : games | std::views::reverse) {
    const BattleOutcome outcome = game.Outcome();
    const bool isDecided = outcome == BattleOutcome::Won || outcome == BattleOutcome::Lost;
    if (game.gameMode != GameMode::Battle || game.wasBattleWithFriend || !isDecided) continue;
    if (game.endedAt <= lastOfferAt || played == policy.windowSize) break;
    ++played;
    won += outcome == BattleOutcome::Won;
  }
  return played > 0 && played == policy.windowSize &&
         static_cast<float>(won) < policy.winningRate * static_cast<float>(played);
}

SupportDealReply Handle(FunctionCall& call, const CheckSupportDeal&) {
  constexpr std::string_view kChestId = "support";
  auto deal = call.account.Read<PlayerData_SupportDeal>(kSupportDealKey);
  if (!IsSupportDealDue(call, deal.activatedAt)) return {std::move(deal)};
  const int trophy = call.account.Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy;
  const auto chest = TrophyRule::GetChest(TitleData::instance().garage(), kChestId, trophy, 0);
  if (!chest) return {std::move(deal)};
  deal = {.activated = true, .activatedAt = call.now};
  deal.rewards.push_back(
      {.type = RewardType::Chest, .name = std::string(kChestId), .chest = *chest, .amount = 1});
  call.account.Write(kSupportDealKey, deal);
  return {std::move(deal), true};
}
REGISTER_SERVER_FUNCTION(CheckSupportDeal)

GrantedRewards Handle(FunctionCall& call, const EarnSupportDeal&) {
  auto deal = call.account.Read<PlayerData_SupportDeal>(kSupportDealKey);
  if (!deal.activated) throw Refused("no support deal is active");
  deal.activated = false;  // `activatedAt` stays, because the next deal counts the duels since then
  call.account.Write(kSupportDealKey, deal);
  call.account.AddProgress(ProgressType::AdWatched, 1);
  std::vector<AddedResult> results;
  for (const CommonReward& reward : deal.rewards) results.push_back(GrantOffer(call, reward));
  return MakeGrantReply(results);
}
REGISTER_SERVER_FUNCTION(EarnSupportDeal)

}  // namespace
}  // namespace Viza::Functions
