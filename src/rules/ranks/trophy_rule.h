#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "rules/rewards/chest.h"
#include "rules/rewards/chest_types.h"

namespace Viza {

struct ChestItem;
struct Garage;
struct Leaderboard;

/// Trophies give a tier from 1 to 18, and the tier gives the offers that grow with the player. `buyCount` is
/// the number of card chests bought: it makes the next one richer.
namespace TrophyRule {

inline constexpr int MaxTier = 18;

int GetTier(int trophy);
/// Whether a tier begins at exactly this count.
bool IsTier(int trophy);
/// The first trophy count of a tier.
int GetBaseTrophy(int tier);
/// That of the tier above; the last tier gives its own.
int GetNextTrophy(int tier);

/// The amount between the range's least, at the lowest tier, and its most, at the highest.
int RevaluateRange(const std::vector<int>& range, int trophy);

/// The contents of a kind of chest for a player.
Chest GetRevaluateChest(std::string_view chestId, const ChestItem& chestItem, int trophy, int chestLevel);
// Nothing when the garage has no such chest.
std::optional<Chest> GetChest(const Garage& garage, std::string_view chestId, int trophy, int buyCount);
std::optional<Chest> GetChest(const Garage& garage, ChestType chestType, int trophy, int buyCount);

/// The steps of the trophy road, lowest first.
std::vector<TrophyReward> GetTrophyRewards(const Garage& garage, int trophy, int buyCount);
/// What the shop offers.
std::vector<QuoriChest> GetQuoriChests(const Garage& garage, int trophy, int buyCount);
/// The tier from which it sells one of them; 0: to everybody.
int GetTierLimit(std::string_view chestId);
/// The chest that co-op tickets buy.
QuoriChest GetCardChest(const Garage& garage, int trophy, int buyCount);

/// The chest that a rank of a leaderboard group wins; a group is named like "gold-17".
std::string GetChestId(const Leaderboard& leaderboard, std::string_view group, int position);

}  // namespace TrophyRule

/// The level of the card chest, from 1 to 15.
namespace QuorinChestRule {

inline constexpr std::string_view CHEST_ID = "card";
inline constexpr int MAX_CHEST_LEVEL = 15;

int GetChestLevel(int buyCount);
/// The number of chests bought at which the level after this one begins.
int GetChestBuyCount(int chestLevel);

}  // namespace QuorinChestRule
}  // namespace Viza
