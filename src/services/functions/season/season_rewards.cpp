#include <algorithm>

#include "records/functions/season.h"
#include "records/player_keys.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"
#include "services/functions/season/season_change.h"

namespace Viza::Functions {
namespace {

/// The player's record of the current season. Refuses if they haven't entered it, or if it isn't running.
PlayerData_Season RequireRunningSeason(const FunctionCall& call) {
  auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  const Season& season = TitleData::instance().season();
  if (!IsRunning(season) || player.Number != season.number)
    throw Refused("the player has not entered the current season, or it has ended");
  return player;
}

/// Gives the reward of a tier. Tiers must be claimed in order.
GrantedReward Handle(FunctionCall& call, const EarnSeasonReward& request) {
  PlayerData_Season player = RequireRunningSeason(call);
  const Season& season = TitleData::instance().season();
  const SeasonTierInformation tiers = GetTierInformation(season, player.Crowns, &player);
  const std::vector<int>& claimedTiers =
      request.isQuori ? player.EarnedQuoriRewards : player.EarnedFreeRewards;
  if (request.isQuori && !player.PassQuori) throw Refused("the player doesn't own the pass");
  if (request.tierIndex != tiers.GetMinEarnedIndex(player.PassQuori) + 1 ||
      request.tierIndex > tiers.ongoingEarnIndex || std::ranges::count(claimedTiers, request.tierIndex) > 0)
    throw Refused("this tier has no reward to claim");

  player.EarnedReward(request.tierIndex, request.isQuori);
  call.account.Write(PlayerDataKey::season, player);
  const SeasonTier& tier = season.tiers[static_cast<std::size_t>(request.tierIndex)];
  const int reward = request.isQuori ? tier.quoriReward : tier.freeReward;
  GrantedReward granted = GrantShopReward(call, reward);
  // With the chest's id from shop.json, the client shows the name that the chest has in the season.
  granted.chestId = ToMailReward(reward).chestId;
  return granted;
}
REGISTER_SERVER_FUNCTION(EarnSeasonReward)

/// The player buys the crowns for one tier with diamonds.
EmptyReply Handle(FunctionCall& call, const PassSeasonTier&) {
  PlayerData_Season player = RequireRunningSeason(call);
  const Season& season = TitleData::instance().season();
  const SeasonTierInformation tiers = GetTierInformation(season, player.Crowns, &player);
  if (tiers.earnableIndex + 1 >= tiers.cooltimingIndex) throw Refused("the next tier is not unlocked yet");
  Pay(call, PriceType::Diamond, season.priceForUnlock);
  player.Crowns += season.crownsPerReward;
  call.account.Write(PlayerDataKey::season, player);
  return {};
}
REGISTER_SERVER_FUNCTION(PassSeasonTier)

}  // namespace
}  // namespace Viza::Functions
