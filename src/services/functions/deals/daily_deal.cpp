#include "services/functions/deals/daily_deal.h"

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "services/draws.h"
#include "services/functions/deals/refresh.h"
#include "services/functions/grants.h"

namespace Viza {
namespace {

constexpr std::size_t kOffers = 6;

int OfRarity(const Misc_AmountPerTower& amounts, Rarity rarity) {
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

/// How many cards an offer has, at the lowest trophy tier and at the highest.
std::vector<int> CardsInOffer(Rarity rarity) {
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

/// Cards of a tower that the other offers don't have.
void FillWithCards(FunctionCall& call, CommonReward& offer, const std::vector<CommonReward>& others,
                   int trophy) {
  const auto& misc = TitleData::instance().garage().misc;
  std::vector<VizaType> towers = WinnableTowers(call, offer.rarity);
  std::erase_if(
      towers, [&](VizaType tower) { return std::ranges::count(others, tower, &CommonReward::vizaType) > 0; });
  if (towers.empty()) return;
  offer.vizaType = DrawSome(call.chance, std::move(towers), 1).front();
  offer.amount = TrophyRule::RevaluateRange(CardsInOffer(offer.rarity), trophy);
  offer.priceAmount =
      offer.amount *
      OfRarity(offer.price == PriceType::Diamond ? misc.diamondPerViza : misc.coinPerViza, offer.rarity);
}

/// What the cards of a chest are worth.
int PriceOf(const Chest& chest, const Misc_AmountPerTower& perCard) {
  float price = 0;
  for (const ChestViza& cards : chest.towers)
    price += static_cast<float>(cards.amount * OfRarity(perCard, cards.rarity)) * cards.chance / 100;
  return static_cast<int>(price);
}

void FillWithChest(CommonReward& offer, const std::string& chestId, int trophy) {
  const Garage& garage = TitleData::instance().garage();
  offer.name = chestId;
  offer.amount = 1;
  const auto chestAt = [&](int trophies) {
    return TrophyRule::GetChest(garage, chestId, trophies, 0).value_or(Chest{.id = chestId});
  };
  offer.chest = chestAt(trophy);
  // As in the rest of the shop, a chest grows with the player's trophies, and its price doesn't.
  offer.priceAmount = PriceOf(
      chestAt(0), offer.price == PriceType::Diamond ? garage.misc.diamondPerTower : garage.misc.coinPerTower);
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

void MakeDailyOffers(FunctionCall& call, PlayerData_DailyDeal& deal) {
  const int trophy = call.account.Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy;
  const DailyDealChestItem& choices = TitleData::instance().garage().dailyDealChestItems;
  deal.deals.clear();
  for (std::size_t i = 0; i < kOffers; ++i) {
    const auto& ofPlace = i == 0 ? choices.first : i + 1 == kOffers ? choices.last : choices.normal;
    const DailyDealChestP* choice = DrawOne(call.chance, ofPlace, &DailyDealChestP::p);
    deal.deals.push_back(choice ? MakeOffer(call, *choice, deal.deals, trophy) : CommonReward());
    deal.deals.back().id = static_cast<int>(i);
  }
  DateNewOffers(call, deal);
}

Checked<PlayerData_DailyDeal> CurrentDailyDeal(FunctionCall& call) {
  auto deal = call.account.Read<PlayerData_DailyDeal>(PlayerDataKey::dailyDeal);
  if (!IsDue(call, deal, kOffers)) return {std::move(deal)};
  MakeDailyOffers(call, deal);
  call.account.Write(PlayerDataKey::dailyDeal, deal);
  return {std::move(deal), true};
}

AddedResult GrantOffer(FunctionCall& call, const CommonReward& offer) {
  if (offer.type == RewardType::Chest) return OpenChest(call, offer.chest);
  return Grant(call, {.type = offer.type, .amount = offer.amount, .towerType = offer.vizaType});
}

}  // namespace Viza
