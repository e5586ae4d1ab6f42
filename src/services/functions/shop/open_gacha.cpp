#include <algorithm>

#include "records/functions/shop.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/gacha_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "services/functions/grants.h"
#include "services/functions/tickets.h"
#include "services/random_picks.h"

namespace Viza::Functions {
namespace {

using GachaRule::GachaChance;

/// A gacha from the title data, and the player's record of it.
struct Gacha {
  const GachaInfo& info;
  UserGachaInfo& player;
};

Gacha RequireGacha(PlayerData_Gacha& player, GachaChestType type) {
  const TitleData_Gacha& title = TitleData::instance().gacha();
  switch (type) {
    case GachaChestType::Quorin:
      return {title.quorin, player.quorin};
    case GachaChestType::Platinum:
      return {title.platinum, player.platinum};
    case GachaChestType::Legendary:
      return {title.legendary, player.legendary};
    default:
      throw Refused("no such gacha");
  }
}

PlayerData_Gacha ReadGacha(const FunctionCall& call) {
  auto player = call.account.Read<PlayerData_Gacha>(PlayerDataKey::gacha);
  for (UserGachaInfo* gacha : {&player.quorin, &player.platinum, &player.legendary})
    gacha->guarantees.resize(kValues<Rarity>.size());
  return player;
}

GachaReply Handle(FunctionCall& call, const CheckGacha&) { return {ReadGacha(call), ReadTickets(call)}; }
REGISTER_SERVER_FUNCTION(CheckGacha)

/// Counts an opening. Returns the rarity that is guaranteed for it, or None.
Rarity AdvanceGuarantees(const Gacha& gacha) {
  Rarity due = Rarity::None;
  for (const RarityCount& guarantee : gacha.info.guarantees) {
    int& chestsSinceGuarantee = gacha.player.guarantees.at(static_cast<std::size_t>(guarantee.rarity));
    if (++chestsSinceGuarantee < guarantee.count) continue;
    chestsSinceGuarantee = 0;
    due = std::max(due, guarantee.rarity);
  }
  return due;
}

void RollGachaChestContents(FunctionCall& call, const Gacha& gacha, std::vector<GachaChance> chances,
                            AddedResult& result) {
  if (const Rarity due = AdvanceGuarantees(gacha); due != Rarity::None) {
    std::erase_if(chances,
                  [due](const GachaChance& chance) { return RarityRule::GetRarity(chance.tower) != due; });
    result.guaranteed = true;
  }
  const GachaChance* drawn = PickWeighted(call.random, chances, &GachaChance::probability);
  if (!drawn) throw std::runtime_error("a gacha has no towers to give");
  result.towers.push_back({.towerType = drawn->tower, .amount = drawn->amount});
  result.chanceUp |= drawn->chanceUp;
}

void PayByAdvertisement(FunctionCall& call, GachaChestType type, int amount, UserGachaInfo& player) {
  if (type == GachaChestType::Legendary || amount != 1)
    throw Refused("this purchase can't be paid with an advertisement");
  if (TimeHelper::GetDayDiffThan(player.adWatchedAt, call.now) < 1)
    throw Refused("only one advertisement a day is allowed");
  player.adWatchedAt = call.now;
  ++player.adBought;
  call.account.AddProgress(ProgressType::AdWatched, 1);
}

void PayPrice(FunctionCall& call, const GachaInfo& info, int amount) {
  const auto row = std::ranges::find(info.costs, amount, &AmountCost::amount);
  if (row == info.costs.end()) throw Refused("no price for this number of chests");
  Pay(call, row->cost.priceType, row->cost.amount);
  if (row->cost.priceType == PriceType::Diamond)
    call.account.AddProgress(ProgressType::OpenDiamondChest, amount);
}

OpenGachaReply Handle(FunctionCall& call, const OpenGacha& request) {
  const GachaChestType type = request.gachaChestType;
  const int amount = request.amount;
  PlayerData_Gacha player = ReadGacha(call);
  const Gacha gacha = RequireGacha(player, type);
  if (request.isAdWatched)
    PayByAdvertisement(call, type, amount, gacha.player);
  else
    PayPrice(call, gacha.info, amount);

  const TitleData_Gacha& title = TitleData::instance().gacha();
  const auto chances =
      GachaRule::GetChances(TitleData::instance().constants().general, gacha.info.probDists, title.lowChance,
                            GachaRule::GetChanceUpTowers(gacha.info, title.chanceUp, call.now));
  AddedResult result{.type = RewardType::Chest, .chestId = "legend"};
  for (int opened = 0; opened < amount; ++opened) RollGachaChestContents(call, gacha, chances, result);
  gacha.player.totalBought += amount;
  GrantAll(call, result);
  call.account.Write(PlayerDataKey::gacha, player);
  for (const ProgressType counter : {ProgressType::OpenAnyChest, ProgressType::OpenShopChest})
    call.account.AddProgress(counter, amount);
  if (type == GachaChestType::Legendary) call.account.AddProgress(ProgressType::OpenLegendChest, amount);

  return {player, ReadTickets(call), result};
}
REGISTER_SERVER_FUNCTION(OpenGacha)

}  // namespace
}  // namespace Viza::Functions
