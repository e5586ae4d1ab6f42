#include <algorithm>
#include <array>

#include "records/functions/shop.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/tower_records.h"
#include "services/functions/grants.h"
#include "services/functions/tickets.h"

namespace Viza {

// ---- Charging players

/// A currency, and the kinds of progress that count what is spent and earned.
struct Currency {
  std::string_view code;
  std::vector<ProgressType> spentCounters, earnedCounters;
};

static const Currency kCoin{
    VirtualCurrencyKey::coin,
    {ProgressType::GoldSpent, ProgressType::ConsumeCoin},
    {ProgressType::GoldEarned, ProgressType::AcquireCoin},
};
static const Currency kDiamond{
    VirtualCurrencyKey::diamond, {ProgressType::ConsumeDiamond}, {ProgressType::AcquireDiamond}};
static const Currency kRuby{
    VirtualCurrencyKey::ruby, {ProgressType::ConsumeRuby}, {ProgressType::AcquireRuby}};

static void AddToCounters(FunctionCall& call, const std::vector<ProgressType>& types, int amount) {
  if (amount == 0) return;
  for (const ProgressType type : types) call.account.AddProgress(type, amount);
}

static void ChargeCurrency(FunctionCall& call, const Currency& currency, int amount) {
  if (!call.account.ChangeBalance(currency.code, -amount))
    throw Refused(std::string(Functions::kNotEnoughPrefix) + std::string(currency.code));
  AddToCounters(call, currency.spentCounters, amount);
}

void Pay(FunctionCall& call, PriceType price, int amount) {
  if (amount < 0) throw Refused("a price cannot be negative");
  if (amount == 0) return;
  if (call.shownPrice.priceType != price || call.shownPrice.amount != amount)
    throw Refused(std::string(kPriceChangedPrefix) + WriteJson(PriceAmount{price, amount}));
  switch (price) {
    case PriceType::Free:
      return;
    case PriceType::Coin:
      return ChargeCurrency(call, kCoin, amount);
    case PriceType::Diamond:
      return ChargeCurrency(call, kDiamond, amount);
    case PriceType::Ruby:
      return ChargeCurrency(call, kRuby, amount);
    case PriceType::CoopTicket:
      return PayTicket(call, &InventoryTicket::CoopReward, amount);
    case PriceType::PlatinumTicket:
      return PayTicket(call, &InventoryTicket::Platinum, amount);
  }
}

void PayTicket(FunctionCall& call, int InventoryTicket::* kind, int amount) {
  InventoryTicket tickets = ReadTickets(call);
  if (amount < 0 || tickets.*kind < amount)
    throw Refused(std::string(Functions::kNotEnoughPrefix) + std::string(Functions::kTickets));
  tickets.*kind -= amount;
  call.account.Write(PlayerDataKey::ticket, tickets);
}

// ---- Giving rewards

static void GrantCurrency(FunctionCall& call, const Currency& currency, int amount) {
  if (amount == 0) return;
  call.account.ChangeBalance(currency.code, amount);
  AddToCounters(call, currency.earnedCounters, amount);
}

/// Returns the entry of a kind of tower. If the player has none, adds one with class level 1 and no cards.
template <class Tower, class Kind>
static Tower& FindOrAddTower(std::vector<Tower>& towers, Kind Tower::* member, Kind kind) {
  const auto owned = std::ranges::find(towers, kind, member);
  if (owned != towers.end()) return *owned;
  Tower& added = towers.emplace_back();
  added.*member = kind;
  added.ClassLevel = 1;
  return added;
}

static void GrantTowers(FunctionCall& call, const std::vector<AddedTower>& added) {
  if (added.empty()) return;
  auto towers = call.account.Read<std::vector<InventoryViza>>(PlayerDataKey::dices);
  auto infos = call.account.Read<std::vector<AdditionalTowerInfo>>(PlayerDataKey::tower_infos);
  std::array<int, 4> cardsByRarity{};
  for (const AddedTower& card : added) {
    InventoryViza& tower =
        FindOrAddTower<InventoryViza, VizaType>(towers, &InventoryViza::VizaType, card.towerType);
    if (tower.Count == 0) tower.AcquiredAt = call.now;
    tower.Count += card.amount;
    cardsByRarity[static_cast<std::size_t>(RarityRule::GetRarity(card.towerType))] += card.amount;
    if (card.limitedId == 0) continue;
    std::erase_if(infos, [&](const auto& info) { return info.TowerType == card.towerType; });
    infos.push_back({card.towerType, card.limitedId});
  }
  call.account.Write(PlayerDataKey::dices, towers);
  call.account.Write(PlayerDataKey::tower_infos, infos);

  constexpr std::array kCounters{ProgressType::AcquireCommonTower, ProgressType::AcquireRareTower,
                                 ProgressType::AcquireEpicTower, ProgressType::AcquireLegendTower};
  for (std::size_t rarity = 0; rarity < kCounters.size(); ++rarity)
    AddToCounters(call, {ProgressType::AcquireAnyTower, kCounters[rarity]}, cardsByRarity[rarity]);
}

static void GrantKingTowers(FunctionCall& call, const std::vector<AddedKingTower>& added) {
  if (added.empty()) return;
  auto towers = call.account.Read<std::vector<InventoryKingTower>>(PlayerDataKey::kingTowers);
  for (const AddedKingTower& piece : added) {
    FindOrAddTower<InventoryKingTower, KingTowerType>(towers, &InventoryKingTower::KingType,
                                                      piece.kingTowerType)
        .Count += piece.amount;
    AddToCounters(call, {ProgressType::AcquireAnyKingTower}, piece.amount);
  }
  call.account.Write(PlayerDataKey::kingTowers, towers);
}

static void GrantEmoticons(FunctionCall& call, const std::vector<Emoticon::Types>& added) {
  if (added.empty()) return;
  auto owned = call.account.Read<std::vector<Emoticon::Types>>(PlayerDataKey::emoticons);
  for (const Emoticon::Types emoticon : added)
    if (!std::ranges::count(owned, emoticon)) owned.push_back(emoticon);
  call.account.Write(PlayerDataKey::emoticons, owned);
}

static void GrantTickets(FunctionCall& call, const AddedResult& result) {
  if (!result.coopTicket && !result.platinumTicket && !result.mirrorTicket && !result.coopAdmission &&
      !result.dh)
    return;
  InventoryTicket tickets = ReadTickets(call);
  tickets.CoopReward += result.coopTicket;
  tickets.Platinum += result.platinumTicket;
  tickets.MirrorMode += result.mirrorTicket;
  tickets.CoopAdmission += result.coopAdmission;
  tickets.dh += result.dh;
  call.account.Write(PlayerDataKey::ticket, tickets);
}

void GrantAll(FunctionCall& call, const AddedResult& result) {
  GrantCurrency(call, kCoin, result.coin);
  GrantCurrency(call, kDiamond, result.diamond);
  GrantCurrency(call, kRuby, result.ruby);
  GrantTowers(call, result.towers);
  GrantKingTowers(call, result.kingTowers);
  GrantEmoticons(call, result.emoticons);
  GrantTickets(call, result);
}

}  // namespace Viza
