#include <algorithm>

#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "services/functions/grants.h"

namespace Viza {

/// Returns true with this probability in percent.
static bool RollPercent(RandomSource& random, float percent) {
  constexpr std::uint32_t kResolution = 10'000;
  return static_cast<float>(random.Below(kResolution)) < percent * kResolution / 100;
}

std::vector<VizaType> GetWinnableTowers(const FunctionCall& call, Rarity rarity) {
  std::vector<VizaType> types = RarityRule::GetAllRarityCards(rarity);
  const auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  const int tier = TrophyRule::GetTier(player.max_battle_trophy);
  const auto& unlocks = TitleData::instance().constants().general.ctus;
  std::erase_if(types, [&](VizaType type) { return !RarityRule::IsCardUnlocked(unlocks, type, tier); });
  return types;
}

static std::vector<KingTowerType> GetAllKingTowers() {
  return {KingTowerType::Frozen, KingTowerType::Iron, KingTowerType::Soul};
}

/// Spreads `amount` cards evenly over up to `kindCount` random kinds, and calls `add` with each kind and its
/// share.
template <class Kind, class Add>
static void DistributeCards(RandomSource& random, std::vector<Kind> kinds, int kindCount, int amount,
                            Add add) {
  for (int kindsLeft = std::min({kindCount, amount, static_cast<int>(kinds.size())}); kindsLeft > 0;
       --kindsLeft) {
    const auto drawn = kinds.begin() + random.Below(static_cast<std::uint32_t>(kinds.size()));
    const int share = (amount + kindsLeft - 1) / kindsLeft;
    add(*drawn, share);
    amount -= share;
    kinds.erase(drawn);
  }
}

/// Adds cards of one kind to the list, which has one entry per kind.
template <class Added, class Kind>
static void AddCards(std::vector<Added>& cards, Kind Added::* member, Kind kind, int amount) {
  auto entry = std::ranges::find(cards, kind, member);
  if (entry == cards.end()) {
    entry = cards.insert(entry, Added{});
    (*entry).*member = kind;
  }
  entry->amount += amount;
}

static void RollChestContents(FunctionCall& call, const Chest& chest, AddedResult& result) {
  result.coin += chest.coin;
  result.diamond += chest.diamond;
  for (const ChestCurrency& currency : chest.currencies) {
    if (!RollPercent(call.random, static_cast<float>(currency.p))) continue;
    (currency.currencyType == CurrencyType::Coin ? result.coin : result.diamond) += currency.amount;
  }
  for (const ChestViza& cards : chest.towers) {
    if (!RollPercent(call.random, cards.chance)) continue;
    DistributeCards(
        call.random, cards.IsGuranteed() ? cards.vizaTypes : GetWinnableTowers(call, cards.rarity),
        cards.kind, cards.amount,
        [&](VizaType type, int amount) { AddCards(result.towers, &AddedTower::towerType, type, amount); });
  }
  for (const ChestKingTower& pieces : chest.kingTowers) {
    if (!RollPercent(call.random, pieces.chance)) continue;
    DistributeCards(call.random, pieces.IsGuranteed() ? pieces.kingTowerTypes : GetAllKingTowers(),
                    pieces.kind, pieces.amount, [&](KingTowerType type, int amount) {
                      AddCards(result.kingTowers, &AddedKingTower::kingTowerType, type, amount);
                    });
  }
}

static AddedResult OpenChests(FunctionCall& call, const std::vector<Chest>& chests) {
  AddedResult result{.type = RewardType::Chest, .chestId = chests.front().id};
  for (const Chest& chest : chests) RollChestContents(call, chest, result);
  GrantAll(call, result);
  const auto count = std::ssize(chests);
  call.account.AddProgress(ProgressType::OpenAnyChest, count);
  if (ChestTypeHelper::IsLegendaryChestType(ChestTypeHelper::GetChestType(result.chestId)))
    call.account.AddProgress(ProgressType::OpenLegendChest, count);
  return result;
}

AddedResult OpenChest(FunctionCall& call, const Chest& chest, int count) {
  return OpenChests(call, std::vector(static_cast<std::size_t>(std::max(count, 1)), chest));
}

AddedResult OpenBoughtChests(FunctionCall& call, const std::vector<Chest>& chests, PriceType price) {
  call.account.AddProgress(ProgressType::OpenShopChest, std::ssize(chests));
  if (price == PriceType::Diamond)
    call.account.AddProgress(ProgressType::OpenDiamondChest, std::ssize(chests));
  return OpenChests(call, chests);
}

}  // namespace Viza
