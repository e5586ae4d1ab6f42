#include <algorithm>

#include "records/player_keys.h"
#include "records/player_season.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"
#include "services/functions/season/season_change.h"

namespace Viza {
namespace {

struct Parameters {
  int tierIndex = 0;
  bool isQuori = false;  // on the track of the pass
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (tierIndex, isQuori))

/// The player's record of the season that runs.
PlayerData_Season ReadRunningSeason(const FunctionCall& call) {
  auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  const Season& season = TitleData::instance().season();
  if (!IsRunning(season) || player.Number != season.number) throw Refused("the season is over");
  return player;
}

/// Pays the tiers one after the other, as far as crowns and time allow.
JsonObject EarnSeasonReward(FunctionCall& call, const Parameters& parameters) {
  PlayerData_Season player = ReadRunningSeason(call);
  const Season& season = TitleData::instance().season();
  const SeasonTierInformation tiers = GetTierInformation(season, player.Crowns, &player);
  const std::vector<int>& taken = parameters.isQuori ? player.EarnedQuoriRewards : player.EarnedFreeRewards;
  if (parameters.isQuori && !player.PassQuori) throw Refused("the pass is not owned");
  if (parameters.tierIndex != tiers.GetMinEarnedIndex(player.PassQuori) + 1 ||
      parameters.tierIndex > tiers.ongoingEarnIndex || std::ranges::count(taken, parameters.tierIndex) > 0)
    throw Refused("this tier has no reward to take");

  player.EarnedReward(parameters.tierIndex, parameters.isQuori);
  call.account.Write(PlayerDataKey::season, player);
  const SeasonTier& tier = season.tiers[static_cast<std::size_t>(parameters.tierIndex)];
  return RewardMembers(GrantShopReward(call, parameters.isQuori ? tier.quoriReward : tier.freeReward));
}
SERVER_FUNCTION(earnSeasonReward, EarnSeasonReward)

/// Sells the crowns of one tier.
JsonObject PassSeasonTier(FunctionCall& call, const NoParameters&) {
  PlayerData_Season player = ReadRunningSeason(call);
  const Season& season = TitleData::instance().season();
  const SeasonTierInformation tiers = GetTierInformation(season, player.Crowns, &player);
  if (tiers.earnableIndex + 1 >= tiers.cooltimingIndex) throw Refused("the next tier is not open yet");
  Pay(call, PriceType::Diamond, season.priceForUnlock);
  player.Crowns += season.crownsPerReward;
  call.account.Write(PlayerDataKey::season, player);
  return {};
}
SERVER_FUNCTION(passSeasonTier, PassSeasonTier)

}  // namespace
}  // namespace Viza
