#include "services/functions/deals/daily_deal.h"

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "services/functions/deals/refresh.h"
#include "services/functions/grants.h"
#include "services/random_picks.h"

namespace Viza {
namespace {

constexpr std::size_t kDailyOfferCount = 6;

int GetAmountForRarity(const Misc_AmountPerTower& amounts, Rarity rarity) {
  switch (rarity) {
    case Rarity::Rare:
      return amounts.rare;
    case Rarity::Epic:
      return amounts.epic;
    case Rarity::Legend:
      return amounts.legend;
    default:
      return amounts.common;
  }
}

/// The number of cards in an offer, at the lowest and at the highest trophy tier.
std::vector<int> GetCardAmountRange(Rarity rarity) {
  switch (rarity) {
    case Rarity::Rare:
      return {5, 30};
    case Rarity::Epic:
      return {1, 5};
    case Rarity::Legend:
      return {1, 1};
    default:
      return {20, 100};
  }
}

/// Fills an offer with cards of a tower that no other offer contains. Adds no cards if there is no such
/// tower.
void FillWithCards(FunctionCall& call, CommonReward& offer, const std::vector<CommonReward>& others,
                   int trophy) {
  const auto& misc = TitleData::instance().garage().misc;
  std::vector<VizaType> towers = GetWinnableTowers(call, offer.rarity);
  std::erase_if(
      towers, [&](VizaType tower) { return std::ranges::count(others, tower, &CommonReward::vizaType) > 0; });
  if (towers.empty()) return;
  offer.vizaType = PickSeveral(call.random, std::move(towers), 1).front();
  offer.amount = TrophyRule::RevaluateRange(GetCardAmountRange(offer.rarity), trophy);
  offer.priceAmount =
      offer.amount *
      GetAmountForRarity(offer.price == PriceType::Diamond ? misc.diamondPerViza : misc.coinPerViza,
                         offer.rarity);
}

void FillWithChest(CommonReward& offer, const std::string& chestId, int trophy) {
  offer.name = chestId;
  offer.amount = 1;
  offer.chest =
      TrophyRule::GetChest(TitleData::instance().garage(), chestId, trophy, 0).value_or(Chest{.id = chestId});
  offer.priceAmount = GetChestCardsPrice(chestId, offer.price);
}

CommonReward MakeOffer(FunctionCall& call, const DailyDealChestP& choice,
                       const std::vector<CommonReward>& others, int trophy) {
  CommonReward offer{.type = choice.type, .rarity = choice.rarity, .price = choice.price};
  if (choice.type == RewardType::Viza) {
    FillWithCards(call, offer, others, trophy);
  } else if (choice.type == RewardType::Chest) {
    FillWithChest(offer, choice.chestId, trophy);
  } else if (const auto amounts =
                 TrophyRule::GetChest(TitleData::instance().garage(), choice.chestItem, trophy, 0)) {
    offer.amount = choice.currencyItem == CurrencyType::Coin ? amounts->coin : amounts->diamond;
  }
  if (offer.price == PriceType::Free) offer.priceAmount = 0;
  return offer;
}

}  // namespace

int GetChestCardsPrice(std::string_view chestId, PriceType price) {
  const Garage& garage = TitleData::instance().garage();
  const Misc_AmountPerTower& pricesPerCard =
      price == PriceType::Diamond ? garage.misc.diamondPerTower : garage.misc.coinPerTower;
  float sum = 0;
  if (const auto chest = TrophyRule::GetChest(garage, chestId, 0, 0))
    for (const ChestViza& cards : chest->towers)
      sum += static_cast<float>(cards.amount * GetAmountForRarity(pricesPerCard, cards.rarity)) *
             cards.chance / 100;
  return static_cast<int>(sum);
}

void ReplaceDailyOffers(FunctionCall& call, PlayerData_DailyDeal& deal) {
  const int trophy = call.account.Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy;
  const DailyDealChestItem& choices = TitleData::instance().garage().dailyDealChestItems;
  deal.deals.clear();
  for (std::size_t i = 0; i < kDailyOfferCount; ++i) {
    const auto& slotChoices = i == 0                      ? choices.first
                              : i + 1 == kDailyOfferCount ? choices.last
                                                          : choices.normal;
    const DailyDealChestP* choice = PickWeighted(call.random, slotChoices, &DailyDealChestP::p);
    deal.deals.push_back(choice ? MakeOffer(call, *choice, deal.deals, trophy) : CommonReward());
    deal.deals.back().id = static_cast<int>(i);
  }
  UpdateOfferTimesAndRefreshCount(call, deal);
}

RefreshedRecord<PlayerData_DailyDeal> RefreshDailyDealIfDue(FunctionCall& call) {
  auto deal = call.account.Read<PlayerData_DailyDeal>(PlayerDataKey::dailyDeal);
  if (!IsRefreshDue(call, deal, kDailyOfferCount)) return {std::move(deal)};
  ReplaceDailyOffers(call, deal);
  call.account.Write(PlayerDataKey::dailyDeal, deal);
  return {std::move(deal), true};
}

AddedResult GrantOffer(FunctionCall& call, const CommonReward& offer) {
  if (offer.type == RewardType::Chest) return OpenChest(call, offer.chest);
  return Grant(call, {.type = offer.type, .amount = offer.amount, .towerType = offer.vizaType});
}

}  // namespace Viza
