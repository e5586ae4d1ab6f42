/*
 * Turns trophies into tiers and card chest purchases into chest levels, and uses both to compute
 * what chests contain. The public functions find a ChestItem in the garage, choose its level with
 * LevelOfChest and pass it to GetRevaluateChest, which fills in the amounts. The trophy road, the
 * shop offers and the card chest are all built this way. GetChestId is separate and reads the
 * leaderboard's rewards. Nothing is stored between calls.
 */
#include "rules/ranks/trophy_rule.h"

#include <algorithm>
#include <array>
#include <limits>

#include "rules/ranks/leaderboard.h"
#include "rules/ranks/threshold_levels.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/garage.h"
#include "rules/rewards/reward_type.h"

namespace Viza {

namespace {

// Ends both tables, because GetLevelOrOne would return 1 for values from the last threshold on.
// With it, 8000 trophies or more stay in tier 18.
constexpr int kNoUpperLimit = std::numeric_limits<int>::max();
constexpr std::array TrophyByTier{0,    300,  600,  1000, 1300, 1600, 2000, 2300, 2600,         3000,
                                  3400, 3800, 4200, 4600, 5000, 6000, 7000, 8000, kNoUpperLimit};
using TrophyRule::MaxTier;
static_assert(TrophyByTier.size() == MaxTier + 1);
constexpr std::array BUY_COUNT_BY_LEVEL{0,   2,   4,    10,   20,   50,    100,   200,
                                        400, 800, 2000, 4000, 8000, 20000, 50000, kNoUpperLimit};
static_assert(BUY_COUNT_BY_LEVEL.size() == QuorinChestRule::MAX_CHEST_LEVEL + 1);

int GetTierThreshold(int tier) {
  // Tier T begins at entry T - 1. The clamp leaves out the sentinel, so asking for tier 19 gives
  // 8000, the start of tier 18.
  return TrophyByTier[static_cast<std::size_t>(std::clamp(tier, 1, MaxTier) - 1)];
}

/// Returns the value for the chest's level, or `value` if there are no values by level.
template <class Number>
Number Revaluate(Number value, const std::vector<Number>& lvValues, int chestLevel) {
  if (lvValues.empty()) return value;
  // Level 1 uses the first value, and levels beyond the list use its last one. With three values,
  // level 5 gets the third.
  const auto place = static_cast<std::size_t>(std::max(chestLevel - 1, 0));
  return lvValues[std::min(lvValues.size() - 1, place)];
}

// The trophies only matter if there are no values by level, since those replace the interpolated
// amount.
int Revaluate(const std::vector<int>& range, int trophy, const std::vector<int>& lvValues, int chestLevel) {
  return Revaluate(TrophyRule::RevaluateRange(range, trophy), lvValues, chestLevel);
}

// The pointer refers into the garage's list and is valid only while that list stays unchanged.
const ChestItem* FindChestItem(const Garage& garage, std::string_view chestId) {
  const auto found = std::ranges::find(garage.chestItems, chestId, &ChestItem::id);
  return found == garage.chestItems.end() ? nullptr : &*found;
}

// Only the card chest grows with purchases. Other chests count as level 1 and so use the first of
// their values by level, if they have any.
int LevelOfChest(std::string_view chestId, int buyCount) {
  return chestId == QuorinChestRule::CHEST_ID ? QuorinChestRule::GetChestLevel(buyCount) : 1;
}

}  // namespace

namespace TrophyRule {

int GetTier(int trophy) { return GetLevelOrOne(TrophyByTier, trophy); }
bool IsTier(int trophy) { return std::ranges::count(TrophyByTier, trophy) > 0; }
int GetBaseTrophy(int tier) { return GetTierThreshold(tier); }
int GetNextTrophy(int tier) { return GetTierThreshold(tier + 1); }

int RevaluateRange(const std::vector<int>& range, int trophy) {
  // An incomplete range counts as 0, so such an amount can only come from the values by level.
  if (range.size() < 2) return 0;
  // The rate runs from 0 in tier 1 to 1 in tier 18. For the range 10 to 20, 1000 trophies are tier
  // 4, so the rate is 3/17 and 11.76 is cut to 11.
  const float rate = static_cast<float>(GetTier(trophy) - 1) / (MaxTier - 1);
  return static_cast<int>(static_cast<float>(range[0]) + static_cast<float>(range[1] - range[0]) * rate);
}

Chest GetRevaluateChest(std::string_view chestId, const ChestItem& chestItem, int trophy, int chestLevel) {
  Chest chest{.id = std::string(chestId),
              .coin = Revaluate(chestItem.coinRange, trophy, chestItem.lvCoins, chestLevel),
              .diamond = Revaluate(chestItem.diamondRange, trophy, chestItem.lvDiamonds, chestLevel)};
  // Amounts depend on trophies or level, but the number of kinds and the chance depend on the
  // level alone.
  for (const TowerChance& from : chestItem.towers)
    chest.towers.push_back({.rarity = from.rarity,
                            .kind = Revaluate(from.kind, from.lvKinds, chestLevel),
                            .amount = Revaluate(from.amountRange, trophy, from.lvAmounts, chestLevel),
                            .chance = Revaluate(from.chance, from.lvChances, chestLevel),
                            .vizaTypes = from.towerTypes});
  for (const KingTowerChance& from : chestItem.kingTowers)
    chest.kingTowers.push_back({.rarity = from.rarity,
                                .kind = Revaluate(from.kind, from.lvKinds, chestLevel),
                                .amount = Revaluate(from.amountRange, trophy, from.lvAmounts, chestLevel),
                                .chance = Revaluate(from.chance, from.lvChances, chestLevel),
                                .kingTowerTypes = from.kingTowerTypes});
  return chest;
}

std::optional<Chest> GetChest(const Garage& garage, std::string_view chestId, int trophy, int buyCount) {
  const ChestItem* item = FindChestItem(garage, chestId);
  if (!item) return std::nullopt;
  return GetRevaluateChest(chestId, *item, trophy, LevelOfChest(chestId, buyCount));
}

// Ids without a known chest type count as Common, so a search for Common can return such a chest.
// The first match in the garage's order wins.
std::optional<Chest> GetChest(const Garage& garage, ChestType chestType, int trophy, int buyCount) {
  const auto item = std::ranges::find(garage.chestItems, chestType, [](const ChestItem& candidate) {
    return ChestTypeHelper::FindChestType(candidate.id).value_or(ChestType::Common);
  });
  if (item == garage.chestItems.end()) return std::nullopt;
  return GetChest(garage, item->id, trophy, buyCount);
}

std::vector<TrophyReward> GetTrophyRewards(const Garage& garage, int trophy, int buyCount) {
  std::vector<TrophyReward> rewards;
  for (const GarageTrophyReward& from : garage.trophyRewards) {
    // This reference is valid only until the next emplace_back, so each reward is completed within
    // its own iteration.
    TrophyReward& reward =
        rewards.emplace_back(TrophyReward{.trophy = from.trophy, .type = from.type, .amount = from.amount});
    switch (from.type) {
      case RewardType::Chest:
        reward.name = from.chestId;
        // The contents are computed for the player's trophies, not for those the step requires. If
        // the garage lacks the chest, the step remains, with a chest that has only its id.
        reward.chest = GetChest(garage, from.chestId, trophy, buyCount).value_or(Chest{.id = from.chestId});
        break;
      case RewardType::KingTower:
        reward.kingTowerType = from.kingTowerType;
        break;
      case RewardType::Viza:
      case RewardType::Tower:
        // Both types leave here as Viza, so the receiver has a single case to handle for tower
        // cards.
        reward.type = RewardType::Viza;
        reward.vizaType = from.towerType;
        break;
      default:
        break;
    }
  }
  // The stable sort keeps the garage's order for rewards that require the same number of trophies.
  std::ranges::stable_sort(rewards, {}, &TrophyReward::trophy);
  return rewards;
}

std::vector<QuoriChest> GetQuoriChests(const Garage& garage, int trophy, int buyCount) {
  std::vector<QuoriChest> offers;
  for (const QuoriChestItem& from : garage.quoriChestItems) {
    const ChestItem* item = FindChestItem(garage, from.chestId);
    // Offers for unknown chests are dropped. The id is the number of offers so far, so ids stay
    // consecutive and match the positions in the result.
    if (!item) continue;
    offers.push_back(
        {.id = static_cast<int>(offers.size()),
         .rarity = from.rarity,
         .name = item->name,
         .chest = GetRevaluateChest(from.chestId, *item, trophy, LevelOfChest(from.chestId, buyCount)),
         .price = from.price,
         .priceAmount = from.priceAmount});
  }
  return offers;
}

// Tiers 13 and 14 begin at 4200 and 4600 trophies.
int GetRequiredTier(std::string_view chestId) {
  if (chestId == "kingsBirth") return 13;
  return chestId == "kingsDeath" ? 14 : 0;
}

// If the garage lacks the card chest, the offer still has its price, but its name is empty and its
// chest has only an id.
QuoriChest GetCardChest(const Garage& garage, int trophy, int buyCount) {
  QuoriChest offer{.price = PriceType::CoopTicket, .priceAmount = garage.misc.cardChestPerCoopTicket};
  if (const ChestItem* item = FindChestItem(garage, QuorinChestRule::CHEST_ID)) offer.name = item->name;
  offer.chest = GetChest(garage, QuorinChestRule::CHEST_ID, trophy, buyCount)
                    .value_or(Chest{.id = std::string(QuorinChestRule::CHEST_ID)});
  return offer;
}

std::string GetChestId(const Leaderboard& leaderboard, std::string_view group, int position) {
  // Without a "-", find returns npos and substr keeps the whole name.
  std::string_view name = group.substr(0, group.find('-'));
  // Must happen before the lookup, because GetGroupReward returns an empty list for unknown groups
  // instead of falling back.
  if (std::ranges::count(leaderboard.group, name, &LeaderboardGroup::group) == 0) name = "default";
  const std::vector<MailReward>& rewards = leaderboard.GetGroupReward(name, position);
  return rewards.empty() || rewards.front().chestId.empty() ? "class1" : rewards.front().chestId;
}

}  // namespace TrophyRule

namespace QuorinChestRule {

int GetChestLevel(int buyCount) { return GetLevelOrOne(BUY_COUNT_BY_LEVEL, buyCount); }

// Entry L is where level L + 1 begins, so level 1 gives 2. Level 15 has no successor and gives the
// largest int.
int GetChestBuyCount(int chestLevel) {
  return BUY_COUNT_BY_LEVEL[static_cast<std::size_t>(std::clamp(chestLevel, 0, MAX_CHEST_LEVEL))];
}

}  // namespace QuorinChestRule
}  // namespace Viza
