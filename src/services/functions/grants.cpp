#include "services/functions/grants.h"

#include <algorithm>
#include <stdexcept>

#include "records/player_keys.h"
#include "rules/constants/lobby.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_amounts.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "rules/towers/tower_records.h"
#include "services/functions/deals/emoticon_deal.h"
#include "services/random_picks.h"

namespace Viza {

static Chest ChestOf(const ChestReward& reward) {
  return {.id = std::string(NameOf(ChestTypeHelper::GetChestType(reward.type))),
          .coin = reward.coin,
          .towers = reward.towers,
          .kingTowers = reward.kingTowers};
}

/// Returns the chest with this id, from shop.json or garage.json. The contents of a chest in garage.json can
/// depend on the player's trophies.
static Chest ChestOf(const FunctionCall& call, const std::string& id) {
  const TitleData& titleData = TitleData::instance();
  if (const ChestReward* chest = ChestTypeHelper::FindShopChest(titleData.shop(), id)) return ChestOf(*chest);
  const auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  const auto findGarageChest = [&](std::string_view chestId) {
    return TrophyRule::GetChest(titleData.garage(), chestId, player.battle_trophy, 0);
  };
  if (auto chest = findGarageChest(id)) return std::move(*chest);
  // Mails from before version 1.1 contain the name of a chest type instead of an id. They give the first
  // chest of this type in shop.json. For an unknown name, the player gets a common chest.
  for (const ChestReward& chest : titleData.shop().chestRewards)
    if (NameOf(ChestTypeHelper::GetChestTypeForSeason(chest.type)) == id) return ChestOf(chest);
  return findGarageChest("common").value();
}

/// Returns the emoticon. If the player already owns it, returns a random emoticon on sale that they don't
/// own, or the price of one in diamonds if none is left.
static AddedResult GetEmoticonOrReplacement(const FunctionCall& call, Emoticon::Types emoticon) {
  const auto owned = call.account.Read<std::vector<Emoticon::Types>>(PlayerDataKey::emoticons);
  if (!std::ranges::count(owned, emoticon)) return {.type = RewardType::Emoticon, .emoticons = {emoticon}};
  const auto replacements = PickSeveral(call.random, GetMissingEmoticons(call), 1);
  if (replacements.empty()) return {.type = RewardType::Diamond, .diamond = Constants::EmoticonDiamondPrice};
  return {.type = RewardType::Emoticon, .emoticons = replacements};
}

AddedResult Grant(FunctionCall& call, const MailReward& reward) {
  if (ChestTypeHelper::IsChest(reward.type)) {
    AddedResult opened = OpenChest(call, ChestOf(call, reward.chestId), reward.amount);
    opened.chestId = reward.chestId;  // ChestOf() may have returned a chest with another id
    return opened;
  }

  AddedResult result{.type = reward.type};
  if (const RewardAmountField* amount = FindRewardAmountField(reward.type))
    result.*amount->amount = reward.amount;
  else if (reward.type == RewardType::Viza || reward.type == RewardType::Tower)
    result.towers.push_back({reward.towerType, reward.amount, reward.limitedId});
  else if (reward.type == RewardType::KingTower)
    result.kingTowers.push_back({reward.kingTowerType, reward.amount});
  else if (reward.type == RewardType::Emoticon)
    result = GetEmoticonOrReplacement(call, reward.emoticonType);
  else
    throw std::runtime_error("a reward has the unsupported type " + std::string(NameOf(reward.type)));
  GrantAll(call, result);
  return result;
}

static const RewardItem& RequireShopReward(int id) {
  const RewardItem* item = TitleData::instance().shop().Find(id);
  if (!item) throw std::runtime_error("shop.json has no reward " + std::to_string(id));
  return *item;
}

MailReward GetStepReward(const GarageTrophyReward& step) {
  return {.type = step.type,
          .amount = step.amount,
          .chestId = step.chestId,
          .towerType = step.towerType,
          .kingTowerType = step.kingTowerType};
}

MailReward ToMailReward(int shopRewardId) {
  const RewardItem& item = RequireShopReward(shopRewardId);
  if (dynamic_cast<const ChestReward*>(&item))
    return {.type = RewardType::Chest, .amount = item.amount, .chestId = std::to_string(item.id)};
  MailReward reward{.type = item.type, .amount = item.amount};
  if (const auto* tower = dynamic_cast<const VizaReward*>(&item)) reward.towerType = tower->vizaType;
  if (const auto* emoticon = dynamic_cast<const EmoticonReward*>(&item))
    reward.emoticonType = emoticon->emoticonType;
  if (const auto* king = dynamic_cast<const KingTowerReward*>(&item))
    reward.kingTowerType = king->kingTowerType;
  return reward;
}

AddedResult GrantShopReward(FunctionCall& call, int rewardId) {
  const RewardItem& item = RequireShopReward(rewardId);
  if (const auto* chest = dynamic_cast<const ChestReward*>(&item))
    return OpenChest(call, ChestOf(*chest), item.amount);
  return Grant(call, ToMailReward(rewardId));
}

Functions::GrantedRewards MakeGrantReply(std::vector<AddedResult> results) {
  Functions::GrantedRewards reply{.addedResults = std::move(results)};
  for (const AddedResult& result : reply.addedResults)
    for (const AddedTower& tower : result.towers)
      if (tower.limitedId > 0) reply.towerInfos.push_back({tower.towerType, tower.limitedId});
  return reply;
}

}  // namespace Viza
