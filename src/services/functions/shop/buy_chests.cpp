#include <algorithm>
#include <array>

#include "records/functions/shop.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

GrantedReward Handle(FunctionCall& call, const BuyQuoriChest& request) {
  const auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  const auto offers = TrophyRule::GetQuoriChests(TitleData::instance().garage(), player.battle_trophy, 0);
  const auto index = static_cast<std::size_t>(request.quoriChestId);
  // The first offer is the card chest, which BuyCardChest sells.
  if (index == 0 || index >= offers.size()) throw Refused("no such chest");
  if (TrophyRule::GetTier(player.max_battle_trophy) < TrophyRule::GetRequiredTier(offers[index].chest.id))
    throw Refused("this chest is not unlocked yet");
  Pay(call, offers[index].price, offers[index].priceAmount);
  return OpenBoughtChests(call, {offers[index].chest}, offers[index].price);
}
REGISTER_SERVER_FUNCTION(BuyQuoriChest)

/// Sells card chests. Their contents depend on how many the player has bought before.
GrantedReward Handle(FunctionCall& call, const BuyCardChest& request) {
  constexpr std::array kChestCounts = {1, 2, 5, 10};
  if (std::ranges::count(kChestCounts, request.count) == 0)
    throw Refused("this number of chests is not for sale");
  const auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  const auto bought = static_cast<int>(progress.GetProgressValue(ProgressType::BuyCoopChest));
  const auto offer = [&](int before) {
    return TrophyRule::GetCardChest(TitleData::instance().garage(), player.battle_trophy, before);
  };
  Pay(call, offer(bought).price, offer(bought).priceAmount * request.count);
  std::vector<Chest> chests;
  for (int i = 0; i < request.count; ++i) chests.push_back(offer(bought + i).chest);
  call.account.AddProgress(ProgressType::BuyCoopChest, request.count);
  return OpenBoughtChests(call, chests, offer(bought).price);
}
REGISTER_SERVER_FUNCTION(BuyCardChest)

}  // namespace
}  // namespace Viza::Functions
