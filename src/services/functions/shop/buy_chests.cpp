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

GrantedReward BuyChests(FunctionCall& call, const QuoriChest& offer, int count) {
  Pay(call, offer.price, offer.priceAmount * count);
  return {OpenBoughtChest(call, offer.chest, offer.price, count)};
}

/// The tier from which a chest is sold.
int OpenFromTier(std::string_view chestId) {
  if (chestId == "kingsBirth") return 13;
  return chestId == "kingsDeath" ? 14 : 1;
}

GrantedReward Answer(FunctionCall& call, const BuyQuoriChest& asked) {
  const auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  const auto offers = TrophyRule::GetQuoriChests(TitleData::instance().garage(), player.battle_trophy, 0);
  const auto place = static_cast<std::size_t>(asked.quoriChestId);
  if (place == 0 || place >= offers.size()) throw Refused("no such chest");  // the first one costs tickets
  if (TrophyRule::GetTier(player.max_battle_trophy) < OpenFromTier(offers[place].chest.id))
    throw Refused("this chest is not open yet");
  return BuyChests(call, offers[place], 1);
}
ANSWERS(BuyQuoriChest)

GrantedReward Answer(FunctionCall& call, const BuyCardChest& asked) {
  constexpr std::array kCounts = {1, 2, 5, 10};
  if (std::ranges::count(kCounts, asked.count) == 0) throw Refused("no such number of chests");
  const auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  const auto bought = static_cast<int>(progress.GetProgressValue(ProgressType::BuyCoopChest));
  call.account.CountProgress(ProgressType::BuyCoopChest, asked.count);
  return BuyChests(call,
                   TrophyRule::GetCardChest(TitleData::instance().garage(), player.battle_trophy, bought),
                   asked.count);
}
ANSWERS(BuyCardChest)

}  // namespace
}  // namespace Viza::Functions
